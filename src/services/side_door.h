#pragma once
#include <functional>
#include <map>
#include <memory>
#include <mutex>
#include <vector>

#include "engine/world.h"
#include "online/rooms/room_link.h"
#include "online/service_transport.h"

namespace Viza {

class EmbeddedServices;

/// Connects worlds of another thread to the server in this process. Messages wait here until the receiving
/// thread fetches them.
class SideDoor {
 public:
  SideDoor();
  ~SideDoor();

  // Call Connect and BringReplies in the worlds' thread.

  /// Connects a world's clients to the server. The world must not outlive this object.
  void Connect(World& world);
  /// Delivers the replies. Call it before the worlds' frames.
  void BringReplies();

  /// Handles the worlds' messages. Call it once a turn in the server's thread.
  void Serve(EmbeddedServices& services);

 private:
  class Link;
  struct Mail;
  std::unique_ptr<RoomLink> Open();

  // Used only by the worlds' thread.
  std::map<int, std::function<void(ServiceReply)>> m_waiting;
  int m_lastNumber = 0;
  // Used only by the server's thread.
  std::map<int, std::unique_ptr<RoomLink>> m_links;

  std::shared_ptr<Mail> m_mail;  // shared by both threads
};

}  // namespace Viza
