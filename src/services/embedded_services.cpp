#include "services/embedded_services.h"

#include "engine/device/web.h"
#include "online/accounts/account_client.h"
#include "online/chat/chat_client.h"
#include "online/rooms/room_client.h"
#include "rules/global_common.h"
#include "services/service_request.h"

namespace Viza {

EmbeddedServices::EmbeddedServices(const ServicesSettings& settings) : EmbeddedServices(settings, 0, {}) {}

EmbeddedServices::EmbeddedServices(const ServicesSettings& settings, int others, RoomService::Send send)
    : m_services(settings),
      m_rooms(m_services.HostRooms([this] { return m_unixSeconds; }), others, std::move(send)) {}

void EmbeddedServices::Connect(World& world) {
  const World::Scope scope(world);
  AccountClient::Instance().SetTransport(
      [this](ServiceRequest request, auto done) { Ask(std::move(request), std::move(done)); });
  RoomClient::Instance().SetLinks([this] { return m_rooms.Open(); });
  ChatClient::SetLinks([this] { return m_rooms.Open(); });
  AnswerWebRequests(std::string(GlobalCommon::LocalServices),
                    [this](const WebRequest& request, const WebReplier& reply) {
                      Ask(ToServiceRequest(request, GlobalCommon::LocalServices),
                          [reply](ServiceReply answer) { reply(answer.status, std::move(answer.body)); });
                    });
}

void EmbeddedServices::OpenToBrowser(World& world) {
  const World::Scope scope(world);
  const std::string host = "127.0.0.1";
  Guard("the pages for the browser", [&] {
    m_browser =
        std::make_unique<HttpServer>(host, 0, [this](ServiceRequest request, const HttpServer::Reply& reply) {
          request.path == kDecksPage ? Ask(std::move(request), reply) : reply({404, "{}"});
        });
    GlobalCommon::webEndpoint = "http://" + host + ":" + std::to_string(m_browser->Port());
  });
}

void EmbeddedServices::Ask(ServiceRequest request, std::function<void(ServiceReply)> done) {
  m_asked.push_back({std::move(request), std::move(done)});
}

void EmbeddedServices::Step(std::int64_t milliseconds, std::int64_t unixSeconds) {
  m_unixSeconds = unixSeconds;
  m_rooms.Step(milliseconds);
  if (m_browser) m_browser->Turn(milliseconds);
  AnswerAsked();
  for (const PushMessage& message : m_services.TakePushMessages())
    m_rooms.Service().Push(message.user, {message.action, message.value});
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
