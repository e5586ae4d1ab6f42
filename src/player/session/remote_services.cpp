#include "player/session/remote_services.h"

#include <stdexcept>

#include "engine/device/web.h"
#include "engine/read_number.h"
#include "online/accounts/account_client.h"
#include "online/chat/chat_client.h"
#include "online/rooms/network_link.h"
#include "online/rooms/room_client.h"
#include "rules/global_common.h"

namespace Viza {

static constexpr std::string_view kScheme = "http://";
static constexpr float kTimeOut = 7;  // seconds

static int PortOf(std::string_view text) {
  const int port = ReadNumber<int>(text).value_or(0);
  return port <= 65'535 ? port : 0;
}

void ConnectToServices(const std::string& address) {
  const std::size_t colon = address.rfind(':');
  const int port = PortOf(address.substr(colon + 1));
  const bool isHalfIpv6 = address.find(':', kScheme.size()) < colon && address[colon - 1] != ']';
  if (!address.starts_with(kScheme) || colon <= kScheme.size() || port <= 0 || isHalfIpv6)
    throw std::invalid_argument("The server address must look like " +
                                std::string(GlobalCommon::LocalServices) + ", not " + address);

  GlobalCommon::SetServices(address);
  // The IP address that sent the last reply. A host name can have several.
  const auto answering = std::make_shared<std::string>();
  AccountClient::Instance().SetTransport([address, answering](ServiceRequest request, auto done) {
    WebRequest web = WebRequest::PostText(address + request.path + '?' + request.query,
                                          std::move(request.body), "application/json", kTimeOut);
    web.headers.emplace_back(kTicketHeader, std::move(request.ticket));
    web.headers.emplace_back(kConversationHeader, std::to_string(request.conversation));
    SendAndForget(web, [answering, done = std::move(done)](const WebReply& reply) {
      if (reply.status != 0) *answering = reply.from;
      done({reply.status, reply.bytes});
    });
  });
  const OpenRoomLink openLink = [answering, port] {
    return answering->empty() ? nullptr : OpenNetworkLink(*answering, port);
  };
  RoomClient::Instance().SetLinks(openLink);
  ChatClient::SetLinks(openLink);
}

}  // namespace Viza
