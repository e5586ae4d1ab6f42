#pragma once
#include <functional>
#include <map>
#include <memory>
#include <mutex>
#include <vector>

#include "engine/world.h"
#include "online/rooms/room_connection.h"
#include "online/service_transport.h"

namespace Viza {

class EmbeddedServices;

/// Connects worlds of another thread to the server in this process. Messages wait here until the receiving
/// thread fetches them.
class ThreadBridge {
 public:
  ThreadBridge();
  ~ThreadBridge();

  // Call Connect and RunReplyCallbacks in the worlds' thread.

  /// Connects a world's clients to the server. The world must not outlive this object.
  void Connect(World& world);
  /// Delivers the replies. Call it before the worlds' frames.
  void RunReplyCallbacks();

  /// Handles the worlds' messages. Call it once a turn in the server's thread.
  void ExchangeMessages(EmbeddedServices& services);

 private:
  class Link;
  struct Mailbox;
  std::unique_ptr<RoomConnection> OpenRoomConnection();

  // Used only by the worlds' thread.
  std::map<int, std::function<void(ServiceReply)>> m_replyCallbacks;
  int m_lastNumber = 0;
  // Used only by the server's thread.
  std::map<int, std::unique_ptr<RoomConnection>> m_links;

  std::shared_ptr<Mailbox> m_mailbox;  // shared by both threads
};

}  // namespace Viza
