#pragma once
#include <deque>
#include <map>
#include <memory>

#include "online/rooms/room_connection.h"
#include "services/rooms/room_service.h"

namespace Viza {

/// Runs the room service, and connects clients in the same process to it.
///
/// Messages are handled in the turn after they were sent. So no client gets its replies a turn earlier than
/// another, whichever runs its frame first.
class EmbeddedRooms {
 public:
  /// Connections with numbers below `firstConnection` aren't managed here. The room service sends to them
  /// with `send`.
  explicit EmbeddedRooms(RoomServiceHost& host, int firstConnection = 0, RoomService::Send send = {});
  ~EmbeddedRooms();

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
  using ClientMessages = std::vector<ClientMessage>;
  class Link;

  // Shared with the links, which may outlive this object.
  std::shared_ptr<ClientMessages> m_clientMessages = std::make_shared<ClientMessages>();
  std::map<int, std::shared_ptr<ClientInbox>> m_inboxes;
  int m_nextConnection = 0;
  std::int64_t m_now = 0;
  RoomService m_service;
};

}  // namespace Viza
