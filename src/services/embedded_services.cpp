#include "services/embedded_services.h"

#include "online/accounts/account_client.h"
#include "online/rooms/room_client.h"

namespace Viza {

EmbeddedServices::EmbeddedServices(const ServicesSettings& settings)
    : m_services(settings), m_rooms(m_services.HostRooms([this] { return m_unixSeconds; })) {}

void EmbeddedServices::Connect(World& world) {
  const World::Scope scope(world);
  AccountClient::Instance().SetTransport(
      [this](ServiceRequest request, auto done) { Ask(std::move(request), std::move(done)); });
  RoomClient::Instance().SetLinks([this] { return m_rooms.Open(); });
}

void EmbeddedServices::Ask(ServiceRequest request, std::function<void(ServiceReply)> done) {
  m_asked.push_back({std::move(request), std::move(done)});
}

void EmbeddedServices::Step(std::int64_t milliseconds, std::int64_t unixSeconds) {
  m_unixSeconds = unixSeconds;
  m_rooms.Step(milliseconds);
  if (m_asked.empty()) return;
  const std::vector<Asked> round = std::exchange(m_asked, {});
  std::vector<ServiceRequest> requests;
  for (const Asked& asked : round) requests.push_back(asked.request);
  const std::vector<ServiceReply> replies = m_services.HandleAll(requests, unixSeconds);
  for (std::size_t i = 0; i < round.size(); ++i) round[i].done(replies[i]);
}

}  // namespace Viza
