#pragma once
#include <memory>
#include <vector>

#include "engine/world.h"
#include "services/http_server.h"
#include "services/rooms/embedded_rooms.h"
#include "services/services.h"
#include "services/turns.h"

namespace Viza {

/// Leads a world's clients to services in the same process, by the ways that these offer.
void ConnectWorld(World& world, const ServiceTransport& ask, const OpenRoomLink& openLink);

/// All services in the game's own process, for one world or several.
///
/// What worlds ask in one turn is answered in the next. Askers from elsewhere have their turns by address.
class EmbeddedServices {
 public:
  explicit EmbeddedServices(const ServicesSettings& settings = {});
  /// For a host with clients elsewhere too, whose connections to the rooms have the numbers below `others`.
  EmbeddedServices(const ServicesSettings& settings, int others, RoomService::Send send,
                   std::function<std::string(int connection)> addressOf);

  /// Leads a world's clients here. The services must outlive the world.
  void Connect(World& world);
  /// Gives the pages that this world opens in the system's browser an address: it can't ask within the
  /// process. Nothing else is answered there.
  void OpenToBrowser(World& world);
  /// Any request to the services; the answer comes in the next turn.
  void Ask(ServiceRequest request, std::function<void(ServiceReply)> done);
  /// Whether something that was asked waits for the next turn.
  bool HasMore() const { return !m_asked.IsEmpty(); }
  /// Once a turn, before the worlds: milliseconds of a clock that never runs backwards, and UTC in Unix
  /// seconds.
  void Step(std::int64_t milliseconds, std::int64_t unixSeconds);

  Services& Answering() { return m_services; }
  EmbeddedRooms& Rooms() { return m_rooms; }
  /// Runs at the end of each turn, with its times: what lives beside the services, like their bots.
  std::function<void(std::int64_t milliseconds, std::int64_t unixSeconds)> afterTurn;

 private:
  struct Asked {
    ServiceRequest request;
    std::function<void(ServiceReply)> done;
  };
  void AnswerAsked();

  Turns<Asked> m_asked;
  std::vector<Asked> m_waiting;  // for a password to be judged
  std::int64_t m_milliseconds = 0, m_unixSeconds = 0;
  Services m_services;
  EmbeddedRooms m_rooms;
  std::unique_ptr<HttpServer> m_browser;
};

}  // namespace Viza
