#pragma once
#include <functional>
#include <map>
#include <memory>

#include "engine/world.h"
#include "online/service_transport.h"

namespace Viza {

class EmbeddedServices;

/// Connects worlds of another thread to the server in this process. Requests and replies wait here until the
/// receiving thread fetches them.
class ThreadBridge {
 public:
  explicit ThreadBridge(EmbeddedServices& services);

  // Call Connect and RunReplyCallbacks in the worlds' thread.

  /// Connects a world's clients to the server. The world must not outlive this object.
  void Connect(World& world);
  /// Delivers the replies. Call it before the worlds' frames.
  void RunReplyCallbacks();

  /// Passes the worlds' requests on. Call it once a turn in the server's thread.
  void ForwardRequests();

 private:
  struct Mailbox;

  EmbeddedServices& m_services;
  // Used only by the worlds' thread.
  std::map<int, std::function<void(ServiceReply)>> m_replyCallbacks;
  int m_lastNumber = 0;

  std::shared_ptr<Mailbox> m_mailbox;  // shared by both threads
};

}  // namespace Viza
