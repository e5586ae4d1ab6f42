#include "services/embedded_services.h"

#include "engine/device/encoding.h"
#include "engine/device/web.h"
#include "online/accounts/account_client.h"
#include "online/rooms/room_client.h"
#include "rules/global_common.h"

namespace Viza {

EmbeddedServices::EmbeddedServices(const ServicesSettings& settings) : EmbeddedServices(settings, 0, {}) {}

EmbeddedServices::EmbeddedServices(const ServicesSettings& settings, int others, RoomService::Send send)
    : m_services(settings),
      m_rooms(m_services.HostRooms([this] { return m_unixSeconds; }), others, std::move(send)) {}

/// What the services' program would read from the network.
static ServiceRequest ToServiceRequest(const WebRequest& request) {
  const std::string path = request.address.substr(GlobalCommon::LocalServices.size());
  const std::size_t end = std::min(path.find('?'), path.size());
  ServiceRequest asked{PercentDecode(path.substr(0, end)), {}, request.body.value_or("")};
  if (end < path.size()) asked.query = path.substr(end + 1);
  for (const auto& [name, value] : request.headers)
    if (name == kTicketHeader) asked.ticket = value;
  return asked;
}

void EmbeddedServices::Connect(World& world) {
  const World::Scope scope(world);
  AccountClient::Instance().SetTransport(
      [this](ServiceRequest request, auto done) { Ask(std::move(request), std::move(done)); });
  RoomClient::Instance().SetLinks([this] { return m_rooms.Open(); });
  AnswerWebRequests(std::string(GlobalCommon::LocalServices),
                    [this](const WebRequest& request, const WebReplier& reply) {
                      Ask(ToServiceRequest(request),
                          [reply](ServiceReply answer) { reply(answer.status, std::move(answer.body)); });
                    });
}

void EmbeddedServices::Ask(ServiceRequest request, std::function<void(ServiceReply)> done) {
  m_asked.push_back({std::move(request), std::move(done)});
}

void EmbeddedServices::Step(std::int64_t milliseconds, std::int64_t unixSeconds) {
  m_unixSeconds = unixSeconds;
  m_rooms.Step(milliseconds);
  AnswerAsked();
  if (afterTurn) afterTurn(milliseconds, unixSeconds);
}

void EmbeddedServices::AnswerAsked() {
  if (m_asked.empty()) return;
  const std::vector<Asked> round = std::exchange(m_asked, {});
  std::vector<ServiceRequest> requests;
  for (const Asked& asked : round) requests.push_back(asked.request);
  const std::vector<ServiceReply> replies = m_services.HandleAll(requests, m_unixSeconds);
  for (std::size_t i = 0; i < round.size(); ++i) round[i].done(replies[i]);
}

}  // namespace Viza
