#include "player/session/remote_services.h"

#include <chrono>
#include <stdexcept>

#include "engine/device/web.h"
#include "engine/read_number.h"
#include "online/accounts/account_client.h"
#include "online/chat/chat_client.h"
#include "online/rooms/network_connection.h"
#include "online/rooms/room_client.h"
#include "rules/global_common.h"

namespace Viza {

static constexpr std::string_view kScheme = "http://";
static constexpr float kRequestTimeoutSeconds = 7;

static int ParsePort(std::string_view text) {
  const int port = ReadNumber<int>(text).value_or(0);
  return port <= 65'535 ? port : 0;
}

/// Adds "http://" and the default port if they are missing, and removes a slash at the end.
static std::string CompleteAddress(std::string address) {
  if (address.find("://") == address.npos) address.insert(0, kScheme);
  // The colons of an IPv6 address are in brackets.
  const std::size_t host = address.find("://") + 3, end = address.rfind(']');
  if (address.size() > host && address.ends_with('/')) address.pop_back();
  const bool hasPort = address.find(':', end == address.npos ? host : end) != address.npos;
  const std::string_view defaultAddress = GlobalCommon::LocalServerAddress;
  return hasPort ? address : address.append(defaultAddress.substr(defaultAddress.rfind(':')));
}

void UseRemoteServer(const std::string& given) {
  const std::string address = CompleteAddress(given);
  const std::size_t colon = address.rfind(':');
  const int port = ParsePort(address.substr(colon + 1));
  const bool isIpv6WithoutBrackets = address.find(':', kScheme.size()) < colon && address[colon - 1] != ']';
  const bool hasPath = address.find('/', kScheme.size()) != address.npos;
  if (!address.starts_with(kScheme) || colon <= kScheme.size() || port <= 0 || isIpv6WithoutBrackets ||
      hasPath)
    throw std::invalid_argument("The server address must look like http://HOST:8420, not " + given);

  GlobalCommon::SetServerAddress(address);
  // The IP address that sent the last reply. A host name can have several.
  const auto lastServerIp = std::make_shared<std::string>();
  AccountClient::Instance().SetTransport([address, lastServerIp](ServiceRequest request, auto done) {
    WebRequest web =
        WebRequest::PostText(address + request.path + '?' + request.query, std::move(request.body),
                             "application/json", kRequestTimeoutSeconds);
    web.headers.emplace_back(kTicketHeader, std::move(request.ticket));
    web.headers.emplace_back(kProtocolVersionHeader, std::to_string(request.protocolVersion));
    SendDetachedRequest(web, [lastServerIp, done = std::move(done)](const WebReply& reply) {
      if (reply.status != 0) *lastServerIp = reply.serverAddress;
      done({reply.status, reply.body});
    });
  });
  const RoomConnectionFactory openConnection = [lastServerIp, port] {
    return lastServerIp->empty() ? nullptr : OpenNetworkConnection(*lastServerIp, port);
  };
  RoomClient::Instance().SetConnectionFactory(openConnection);
  ChatClient::SetConnectionFactory(openConnection);
}

void ReportPresence() {
  using Time = std::chrono::steady_clock;  // the world's clock stops while the game is minimised
  static PerWorld<Time::time_point> s_nextReportAt;
  const std::string& ticket = AccountClient::Instance().SessionTicket();
  if (ticket.empty() || Time::now() < *s_nextReportAt) return;
  s_nextReportAt = Time::now() + std::chrono::seconds(kPresenceIntervalSeconds);
  WebRequest report = WebRequest::PostText(*GlobalCommon::webEndpoint + kPresencePath, "", "application/json",
                                           kRequestTimeoutSeconds);
  report.headers.emplace_back(kTicketHeader, ticket);
  SendDetachedRequest(report, {});
}

}  // namespace Viza
