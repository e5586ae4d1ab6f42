#include "services/embedded_services.h"

#include "engine/device/web.h"
#include "online/accounts/account_client.h"
#include "online/chat/chat_client.h"
#include "online/rooms/room_client.h"
#include "rules/global_common.h"
#include "services/networks.h"
#include "services/service_request.h"

namespace Viza {

EmbeddedServices::EmbeddedServices(const ServicesSettings& settings)
    : EmbeddedServices(settings, 0, {}, {}) {}

EmbeddedServices::EmbeddedServices(const ServicesSettings& settings, int others, RoomService::Send send,
                                   std::function<std::string(int)> addressOf)
    : m_services(settings),
      m_rooms(m_services.HostRooms([this] { return m_unixSeconds; },
                                   [others, addressOf = std::move(addressOf)](int connection) {
                                     return connection < others ? addressOf(connection) : std::string();
                                   }),
              others, std::move(send)) {
  m_services.GetRoomApi().roomKeptFor = [this](const std::string& user) {
    return m_rooms.Service().RoomKeptFor(user);
  };
  m_services.GetRoomApi().findHost = [this](const std::string& user, const std::string& code) {
    return m_rooms.Service().FindHost(user, code, m_milliseconds);
  };
  m_services.GetRoomApi().steadySeconds = [this](std::int64_t) { return m_milliseconds / 1'000; };
}

void ConnectWorld(World& world, const ServiceTransport& ask, const OpenRoomLink& openLink) {
  const World::Scope scope(world);
  AccountClient::Instance().SetTransport(ask);
  RoomClient::Instance().SetLinks(openLink);
  ChatClient::SetLinks(openLink);
  AddWebHandler(std::string(GlobalCommon::LocalServices),
                [ask](const WebRequest& request, const WebReplier& reply) {
                  ask(ToServiceRequest(request, GlobalCommon::LocalServices),
                      [reply](ServiceReply answer) { reply(answer.status, std::move(answer.body)); });
                });
}

void EmbeddedServices::Connect(World& world) {
  ConnectWorld(
      world, [this](ServiceRequest request, auto done) { QueueRequest(std::move(request), std::move(done)); },
      [this] { return m_rooms.Open(); });
}

void EmbeddedServices::OpenToBrowser(World& world) {
  const World::Scope scope(world);
  const std::string host = "127.0.0.1";
  Guard("Cannot serve web pages to the browser", [&] {
    m_browser =
        std::make_unique<HttpServer>(host, 0, [this](ServiceRequest request, const HttpServer::Reply& reply) {
          request.path == kDecksPage ? QueueRequest(std::move(request), reply) : reply({404, "{}"});
        });
    GlobalCommon::webEndpoint = "http://" + host + ":" + std::to_string(m_browser->Port());
  });
}

void EmbeddedServices::QueueRequest(ServiceRequest request, std::function<void(ServiceReply)> done) {
  const std::string line = NetworksAround(request.caller).back();
  m_asked.Add(line, {std::move(request), std::move(done)});
}

void EmbeddedServices::Step(std::int64_t milliseconds, std::int64_t unixSeconds) {
  m_milliseconds = milliseconds;
  m_unixSeconds = unixSeconds;
  m_rooms.Step(milliseconds);
  if (m_browser) m_browser->Poll(milliseconds);
  AnswerAsked();
  for (const PushMessage& message : m_services.TakePushMessages())
    m_rooms.Service().Push(message.user, {message.action, message.value});
  m_services.RunMaintenance(unixSeconds);
  if (afterTurn) afterTurn(milliseconds, unixSeconds);
}

/// Answers the requests in the queue until the time for this turn is over. The rest stay in the queue.
void EmbeddedServices::AnswerAsked() {
  if (m_services.Accounts().passwords.HasNewResults())
    for (Asked& asked : std::exchange(m_waiting, {}))
      QueueRequest(std::move(asked.request), std::move(asked.done));
  if (m_asked.IsEmpty()) return;
  std::vector<Asked> round;
  const auto next = [&] { return m_asked.IsEmpty() ? nullptr : &round.emplace_back(m_asked.Next()).request; };
  std::vector<ServiceReply> replies = m_services.HandleAll(next, m_unixSeconds);
  for (std::size_t i = 0; i < round.size(); ++i) {
    if (replies[i].status == 0) {
      m_waiting.push_back(std::move(round[i]));
    } else {
      round[i].done(std::move(replies[i]));
    }
  }
}

}  // namespace Viza
