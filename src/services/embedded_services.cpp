#include "services/embedded_services.h"

#include "engine/device/web.h"
#include "online/accounts/account_client.h"
#include "online/chat/chat_client.h"
#include "online/rooms/room_client.h"
#include "rules/global_common.h"
#include "services/service_request.h"

namespace Viza {

EmbeddedServices::EmbeddedServices(const ServicesSettings& settings)
    : EmbeddedServices(settings, 0, {}, {}) {}

EmbeddedServices::EmbeddedServices(const ServicesSettings& settings, int networkConnectionCount,
                                   RoomService::Send send, std::function<std::string(int)> addressOf)
    : m_services(settings),
      m_roomHost(m_services.MakeRoomServiceHost(
          [this] { return m_unixSeconds; },
          [networkConnectionCount, addressOf = std::move(addressOf)](int connection) {
            return connection < networkConnectionCount ? addressOf(connection) : std::string();
          })),
      m_rooms(*m_roomHost, networkConnectionCount, std::move(send)) {
  m_services.GetRoomApi().findReservedRoom = [this](const std::string& user) {
    return m_rooms.GetService().FindReservedRoom(user);
  };
  m_services.GetRoomApi().getHostStatus = [this](const std::string& user, const std::string& code) {
    return m_rooms.GetService().GetHostStatus(user, code, m_steadyMilliseconds);
  };
  m_services.GetRoomApi().getSteadySeconds = [this](std::int64_t) { return m_steadyMilliseconds / 1'000; };
}

void ConnectWorld(World& world, const ServiceTransport& sendRequest,
                  const RoomConnectionFactory& openConnection) {
  const World::Scope scope(world);
  AccountClient::Instance().SetTransport(sendRequest);
  RoomClient::Instance().SetConnectionFactory(openConnection);
  ChatClient::SetConnectionFactory(openConnection);
  AddWebHandler(std::string(GlobalCommon::LocalServerAddress),
                [sendRequest](const WebRequest& request, const WebReplyCallback& reply) {
                  sendRequest(ToServiceRequest(request, GlobalCommon::LocalServerAddress),
                              [reply](ServiceReply answer) { reply(answer.status, std::move(answer.body)); });
                });
}

void EmbeddedServices::Connect(World& world) {
  ConnectWorld(
      world, [this](ServiceRequest request, auto done) { QueueRequest(std::move(request), std::move(done)); },
      [this] { return m_rooms.Connect(); });
}

void EmbeddedServices::StartDecksPageServer(World& world) {
  const World::Scope scope(world);
  const std::string host = "127.0.0.1";
  CatchAndLog("Cannot serve web pages to the browser", [&] {
    m_browserServer = std::make_unique<HttpServer>(
        host, 0, [this](ServiceRequest request, const HttpServer::ReplyCallback& reply) {
          request.path == kDecksPagePath ? QueueRequest(std::move(request), reply) : reply({404, "{}"});
        });
    GlobalCommon::webEndpoint = "http://" + host + ":" + std::to_string(m_browserServer->Port());
  });
}

void EmbeddedServices::QueueRequest(ServiceRequest request, std::function<void(ServiceReply)> onReply) {
  const std::string network = request.callerNetworkId;
  m_requestQueue.Add(network, {std::move(request), std::move(onReply)});
}

void EmbeddedServices::Step(std::int64_t milliseconds, std::int64_t unixSeconds) {
  m_steadyMilliseconds = milliseconds;
  m_unixSeconds = unixSeconds;
  m_rooms.Step(milliseconds);
  if (m_browserServer) m_browserServer->Poll(milliseconds);
  HandleQueuedRequests();
  for (const PushMessage& message : m_services.TakePushMessages())
    m_rooms.GetService().SendPushMessage(message.user, {message.action, message.value});
  m_services.RunMaintenance(unixSeconds);
  if (afterTurn) afterTurn(milliseconds, unixSeconds);
}

bool EmbeddedServices::Ban(const std::string& player, const std::string& reason, const std::string& until) {
  if (!m_services.GetAccountService().Ban(player, reason, until)) return false;
  m_services.GetActivityLog().LogBan(player, reason, until);
  if (!until.empty()) m_rooms.GetService().SignOut(player, m_steadyMilliseconds);
  return true;
}

/// Answers the requests in the queue until the time for this turn is over. The rest stay in the queue.
void EmbeddedServices::HandleQueuedRequests() {
  if (m_requestQueue.IsEmpty()) return;
  std::vector<QueuedRequest> batch;
  const auto next = [&] {
    return m_requestQueue.IsEmpty() ? nullptr : &batch.emplace_back(m_requestQueue.TakeNext()).request;
  };
  std::vector<ServiceReply> replies = m_services.HandleBatch(next, m_unixSeconds);
  for (std::size_t i = 0; i < batch.size(); ++i) batch[i].onReply(std::move(replies[i]));
}

}  // namespace Viza
