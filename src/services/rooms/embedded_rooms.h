#pragma once
#include <deque>
#include <map>
#include <memory>
#include <mutex>
#include <vector>

#include "online/rooms/room_connection.h"
#include "services/rooms/room_service.h"

namespace Viza {

/// Runs the room service, and connects clients in the same process to it. They can use their connections in
/// other threads.
///
/// Messages are handled in the turn after they were sent. So no client gets its replies a turn earlier than
/// another, whichever runs its frame first.
class EmbeddedRooms {
 public:
  /// Connections with numbers below `firstConnection` aren't managed here. The room service sends to them
  /// with `send`.
  explicit EmbeddedRooms(RoomServiceHost& host, int firstConnection = 0, RoomService::Send send = {});
  ~EmbeddedRooms();

  /// Can be called in any thread.
  std::unique_ptr<RoomConnection> Connect();
  /// Runs a turn; call it before the clients' frames. `nowMilliseconds` is the time of the server's clock.
  /// Messages that were sent in the previous turn get the time of that turn.
  void Step(std::int64_t nowMilliseconds);
  /// Ends a connection as a broken network would. Connections are numbered from `firstConnection` (default:
  /// 0) in the order of opening.
  void Disconnect(int connection);
  /// The room service. Pass it the messages and disconnections of the connections below `firstConnection`.
  RoomService& GetService() { return m_service; }

 private:
  struct ClientInbox {
    std::deque<Bytes> messages;
    bool isDisconnected = false;
  };
  struct ClientMessage {
    int connection;
    Bytes message;
    bool isDisconnect = false;  // the connection has ended
  };
  /// What the clients and the room service have sent each other. The mutex protects the other members.
  struct Mailbox {
    explicit Mailbox(int firstConnection) : nextConnection(firstConnection) {}
    std::mutex mutex;
    int nextConnection;
    std::map<int, ClientInbox> inboxes;
    std::vector<ClientMessage> clientMessages;
  };
  class Link;

  const std::shared_ptr<Mailbox> m_mailbox;  // shared with the links, which may outlive this object
  std::int64_t m_now = 0;
  RoomService m_service;
};

}  // namespace Viza
