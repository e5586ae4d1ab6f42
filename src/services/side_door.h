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

/// Lets worlds of another thread reach the services of this process. What is said on one side lies here until
/// the other has its turn.
class SideDoor {
 public:
  SideDoor();
  ~SideDoor();

  // In the worlds' thread
  /// Leads a world's clients here. The door must outlive the world.
  void Connect(World& world);
  /// Once a turn, before the worlds.
  void BringReplies();

  /// In the services' thread, once a turn.
  void Serve(EmbeddedServices& services);

 private:
  class Link;
  struct Mail;
  std::unique_ptr<RoomLink> Open();

  // The worlds' own
  std::map<int, std::function<void(ServiceReply)>> m_waiting;
  int m_lastNumber = 0;
  // The services' own
  std::map<int, std::unique_ptr<RoomLink>> m_links;

  std::shared_ptr<Mail> m_mail;  // of both
};

}  // namespace Viza
