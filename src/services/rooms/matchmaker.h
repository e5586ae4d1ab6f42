#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "rules/battles/room_name.h"
#include "services/budgets.h"
#include "services/chance.h"

namespace Viza {

/// Somebody who looks for an opponent.
struct MatchRequest {
  std::string user;
  RoomName game;  // what he wants to play; who pairs him tells where
  int trophy = 0;
  std::vector<std::string> regions;  // the nearest first
  std::string address = {};          // where he asks from; empty: from this process
  int winStreak = 0;
};

/// A bot that is wanted in a room.
struct BotCall {
  std::string room;
  std::optional<std::size_t> account;  // the place in Constants::botUserIds; none: it is a member already
  Stock::Share place = {};             // among those who play with its opponent's address
};

struct MatchPlace {
  std::string room;  // empty: none
  bool isMaster = false;
  std::int64_t createdAt = 0;  // Unix seconds
};

/// Somebody who waits alone, as others may know of him.
struct WaitingPlayer {
  int trophy = 0, winStreak = 0;
  std::string dungeonId;
  std::int64_t createdAt = 0;  // Unix seconds
};

/// Pairs the players who wait, the nearest trophies first; the longer one waits, the farther it looks.
///
/// The first of a pair makes the room and waits in it, asking again every few seconds. When two such have
/// come within reach of each other, the later is sent to the room of the earlier. Whoever waits in vain for
/// somebody goes on where he was: he has looked as long as before, and a bot comes when it is time.
class Matchmaker {
 public:
  Matchmaker(Chance& chance, Budgets& budgets) : m_chance(chance), m_budgets(budgets) {}

  /// A place for a player who begins to look.
  MatchPlace Find(const MatchRequest& request, std::int64_t now);
  /// The place that a waiting player has now.
  MatchPlace Check(const std::string& user, std::int64_t now);
  /// Those who wait in a region, in any mode; the longest first.
  std::vector<WaitingPlayer> Waiting(const std::string& region, const std::string& version, std::int64_t now);
  /// The player looks no more, at least not for this room; without a name, for none.
  void Cancel(const std::string& user, const std::string& room, std::int64_t now);
  /// He is in his room, but doesn't get ready: as if he had left it, and worse.
  void KeepsWaiting(const std::string& user, const std::string& room, std::int64_t now);
  /// The player comes into a room; false when he has no place there.
  bool Enter(const std::string& user, const std::string& room);
  /// The battle has begun in a room: from now on nobody lets the other wait.
  void Begin(const std::string& room);
  /// From where the one who makes the room asks.
  std::string AddressOf(const std::string& room) const;
  /// Keeps a place for a bot beside everybody who has waited that many seconds.
  std::vector<BotCall> CallBots(std::int64_t now, std::int64_t patience);

 private:
  struct Player {
    std::string id;  // no guest yet: empty
    std::string address = {};
    int trophy = 0;
    std::int64_t since = 0;   // he looks for somebody
    std::int64_t sentAt = 0;  // into this room
    bool hasCome = false;     // there
    int timesLeft = 0;        // by somebody whom he was to meet
    bool operator==(const std::string& user) const { return id == user; }
  };
  struct Room {
    std::string name;  // empty: its master left before his guest came, who will ask for another
    RoomName game;
    Player master, guest;
    std::vector<std::string> regions;
    std::int64_t createdAt, seenAt;
    bool mustMove = false;   // the guest does not know yet that its place is here
    bool isShunned = false;  // its master has kept too many waiting in vain: he meets bots
    bool isForBots = false;  // until its master asks again: others have left him
    bool hasBegun = false;   // the battle
    int winStreak = 0;       // of the master
    bool IsOpen() const { return guest.id.empty(); }
  };
  Room* RoomOf(const std::string& user);
  Room* Nearest(const Room& wanted, std::int64_t now);
  static void Send(const Player& guest, Room& room, std::int64_t now);
  static void Free(Room& room, std::int64_t now);
  void Miss(const Player& player, std::int64_t now, int times = 1);
  void DropOld(std::int64_t now);
  void Leave(const std::string& user, std::int64_t now);

  Chance& m_chance;
  Budgets& m_budgets;
  std::vector<Room> m_rooms;  // the oldest first
  std::size_t m_botsCalled = 0;
};

}  // namespace Viza
