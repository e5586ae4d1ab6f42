#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "rules/battles/battle_types.h"
#include "services/chance.h"

namespace Viza {

/// Somebody who looks for an opponent.
struct MatchRequest {
  std::string user;
  GameMode mode = GameMode::Battle;
  std::string version;
  std::string dungeonId;
  int dungeonLevel = 0;
  int trophy = 0;
  std::vector<std::string> regions;  // the nearest first
};

/// A bot that is wanted in a room.
struct BotCall {
  std::string room;
  std::optional<std::size_t> account;  // the place in Constants::botUserIds; none: it is a member already
};

struct MatchPlace {
  std::string room;  // empty: none
  bool isMaster = false;
  std::int64_t createdAt = 0;  // Unix seconds
};

/// Pairs the players who wait, the nearest trophies first; the longer one waits, the farther it looks.
///
/// The first of a pair makes the room and waits in it, asking again every few seconds. When two such have
/// come within reach of each other, the later is sent to the room of the earlier.
class Matchmaker {
 public:
  explicit Matchmaker(Chance& chance) : m_chance(chance) {}

  /// A place for a player who begins to look.
  MatchPlace Find(const MatchRequest& request, std::int64_t now);
  /// The place that a waiting player has now.
  MatchPlace Check(const std::string& user, std::int64_t now);
  /// The player looks no more, at least not for this room; without a name, for none.
  void Cancel(const std::string& user, const std::string& room);
  /// Whether the player's place is in this room.
  bool HasPlace(const std::string& user, const std::string& room) const;
  /// Keeps a place for a bot beside everybody who has waited that many seconds.
  std::vector<BotCall> CallBots(std::int64_t now, std::int64_t patience);

 private:
  struct Room {
    std::string name, group, region;
    std::string master, guest;  // no guest yet: empty
    int trophy;
    std::vector<std::string> regions;
    std::int64_t createdAt, seenAt;
    int guestTrophy = 0;
    bool mustMove = false;  // the guest does not know yet that its place is here
    std::int64_t guestSince = 0;
    bool IsOpen() const { return guest.empty(); }
  };
  Room* RoomOf(const std::string& user);
  Room* Nearest(const Room& wanted, std::int64_t now);
  void DropOld(std::int64_t now);
  void Forget(const std::string& user);

  Chance& m_chance;
  std::vector<Room> m_rooms;  // the oldest first
  std::size_t m_botsCalled = 0;
};

/// The part of a room's name that tells its mode.
std::string ModeTag(const MatchRequest& request);

}  // namespace Viza
