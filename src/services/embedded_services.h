#pragma once
#include <memory>

#include "engine/world.h"
#include "services/fair_queue.h"
#include "services/http_server.h"
#include "services/rooms/embedded_rooms.h"
#include "services/services.h"

namespace Viza {

/// Connects a world's clients to a server in the same process. `sendRequest` sends their requests,
/// `openConnection` opens their connections for rooms and chats.
void ConnectWorld(World& world, const ServiceTransport& sendRequest,
                  const RoomConnectionFactory& openConnection);

/// The whole server. Worlds in the same process connect to it directly. `Step` answers the requests. The
/// clients' networks take turns, so that many requests from one network don't delay those from the others.
class EmbeddedServices {
 public:
  explicit EmbeddedServices(const ServicesSettings& settings = {});
  /// For a process that also serves clients over the network. Their connections to the room service have the
  /// numbers below `networkConnectionCount`.
  EmbeddedServices(const ServicesSettings& settings, int networkConnectionCount, RoomService::Send send,
                   std::function<std::string(int connection)> addressOf);

  /// Connects a world's clients to this server, which must outlive the world.
  void Connect(World& world);
  /// Serves the page with popular decks over HTTP, so that this world can open it in the system's browser.
  void StartDecksPageServer(World& world);
  /// Queues a request for the server. `Step` passes the reply to `onReply`.
  void QueueRequest(ServiceRequest request, std::function<void(ServiceReply)> onReply);
  /// Whether requests are waiting for the next turn.
  bool HasQueuedRequests() const { return !m_requestQueue.IsEmpty(); }
  /// Runs a turn: handles what the clients have sent. Call it before the worlds run their next frames.
  /// `milliseconds` is from a clock that never runs backwards, `unixSeconds` is UTC.
  void Step(std::int64_t milliseconds, std::int64_t unixSeconds);

  /// Like `AccountService::Ban`, but also logs the ban and ends the player's connections.
  bool Ban(const std::string& player, const std::string& reason, const std::string& until);

  Services& GetServices() { return m_services; }
  EmbeddedRooms& GetRooms() { return m_rooms; }
  /// Called at the end of each turn with its times. For work that isn't part of the server itself, such as
  /// running its bots.
  std::function<void(std::int64_t milliseconds, std::int64_t unixSeconds)> afterTurn;

 private:
  struct QueuedRequest {
    ServiceRequest request;
    std::function<void(ServiceReply)> onReply;
  };
  void HandleQueuedRequests();

  FairQueue<QueuedRequest> m_requestQueue;
  std::int64_t m_steadyMilliseconds = 0, m_unixSeconds = 0;
  Services m_services;
  std::unique_ptr<RoomServiceHost> m_roomHost;
  EmbeddedRooms m_rooms;
  std::unique_ptr<HttpServer> m_browserServer;
};

}  // namespace Viza
