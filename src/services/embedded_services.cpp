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

/// What this turn has no time for comes first in the next.
void EmbeddedServices::AnswerAsked() {
  if (m_services.Accounts().passwords.HasNews()) PutFirst(m_waiting);
  if (m_asked.empty()) return;
  std::vector<Asked> round = std::exchange(m_asked, {}), left;
  std::vector<ServiceRequest> requests;
  for (Asked& asked : round) requests.push_back(std::move(asked.request));
  std::vector<ServiceReply> replies = m_services.HandleAll(requests, m_unixSeconds);
  for (std::size_t i = 0; i < round.size(); ++i) {
    if (i < replies.size() && replies[i].status != 0) {
      round[i].done(std::move(replies[i]));
    } else {
      round[i].request = std::move(requests[i]);
      (i < replies.size() ? m_waiting : left).push_back(std::move(round[i]));
    }
  }
  PutFirst(left);
}

void EmbeddedServices::PutFirst(std::vector<Asked>& asked) {
  m_asked.insert(m_asked.begin(), std::make_move_iterator(asked.begin()),
                 std::make_move_iterator(asked.end()));
  asked.clear();
}

}  // namespace Viza
