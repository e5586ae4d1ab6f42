#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <unordered_map>
#include <vector>

#include "rules/battles/room_name.h"
#include "services/random_source.h"
#include "services/usage_limits.h"

namespace Viza {

struct MatchRequest {
  std::string user;
  RoomName game;  // what the player wants to play; the matchmaker sets the region and the code
  int trophy = 0;
  std::vector<std::string> regions;  // the preferred one first
  std::string address = {};          // where the request came from; empty: this process
  int winStreak = 0;
};

/// A request for a bot in a room.
struct BotRequest {
  std::string room;
  // index in Constants::botUserIds; empty to call back a bot that has lost its connection
  std::optional<std::size_t> accountIndex;
  Quota::Reservation reservation = {};  // counts towards the limits on bots until it is destroyed
};

struct MatchAssignment {
  std::string room;  // empty if there is no place
  bool isMaster = false;
  std::int64_t createdAtSeconds = 0;  // when the room was created, on the caller's clock
};

/// The data about a waiting player that other players receive.
struct WaitingPlayer {
  int trophy = 0, winStreak = 0;
  std::string dungeonId;
  std::int64_t createdAtSeconds = 0;  // when the room was created, on the caller's clock
};

/// Pairs players who want to play the same kind of game. If many do, their trophies must be similar at first.
/// The longer a player waits, the larger the difference may be.
///
/// The first player of a pair creates the room and waits in it, calling `UpdateWaitingPlayer` every few
/// seconds. If a suitable player has been waiting longer, `UpdateWaitingPlayer` returns the room of that
/// player.
///
/// Other clients can't delay a battle for long: on a server with bots, a search leads to one other player at
/// most. If no battle begins with them, or the player has waited long enough for a bot, only a bot may come.
/// So the matchmaker remembers each search until its battle begins or the player cancels it, however often
/// the client has to ask for another room.
class Matchmaker {
 public:
  Matchmaker(RandomSource& random, UsageLimits& usageLimits) : m_random(random), m_usageLimits(usageLimits) {}

  /// Returns a place for a player who looks for an opponent. Continues the player's search, if there is one.
  /// A repeated request gets the same place, because the first reply may have been lost.
  MatchAssignment AssignRoom(const MatchRequest& request, std::int64_t steadySeconds);
  /// Returns the current place of a waiting player.
  MatchAssignment UpdateWaitingPlayer(const std::string& user, std::int64_t steadySeconds);
  /// The players who wait alone in a region, in any mode, with this version of the game. Call
  /// `RemoveAbsentPlayers` first.
  std::vector<WaitingPlayer> GetWaitingPlayers(const std::string& region, const std::string& version) const;
  /// Removes players who no longer send requests, and guests who haven't entered their room in time.
  void RemoveAbsentPlayers(std::int64_t steadySeconds);
  /// Call it when the player cancels the search. If `roomName` isn't empty, this applies only to that room.
  void Cancel(const std::string& user, const std::string& roomName, std::int64_t steadySeconds);
  /// Whether the player has a place in the room. Only the master may create the room (`mayCreate`), and only
  /// the guest may join it.
  bool CanEnter(const std::string& user, const std::string& roomName, bool mayCreate) const;
  /// Call it when the player has entered the room.
  void OnEntered(const std::string& user, const std::string& roomName);
  /// Call it when the player leaves the room before the battle, or loses the connection.
  void OnLeft(const std::string& user, const std::string& roomName, std::int64_t steadySeconds);
  /// Call it, before `OnLeft`, if `user` is responsible for the battle's delay. Repeated delays restrict
  /// `user` to bots sooner than repeatedly leaving rooms.
  void OnBattleDelayed(const std::string& user, const std::string& roomName, std::int64_t steadySeconds);
  /// Call it, before `OnLeft`, if no battle can take place in the room, and neither player is responsible.
  void OnMatchFailed(const std::string& roomName);
  void OnBattleStarted(const std::string& roomName);
  /// The address of the room's master; empty if the room is unknown or the master plays in this process.
  std::string GetMasterAddress(const std::string& roomName) const;
  /// Returns when the players of the room were matched, or nothing if the room is unknown.
  std::optional<std::int64_t> GetMatchTime(const std::string& roomName) const;
  /// Reserves places for bots in the rooms of players who have been looking for an opponent for at least
  /// `secondsUntilBot` seconds. Skips a room if the limit on bots is reached. A server with bots calls this
  /// every second.
  std::vector<BotRequest> AssignBots(std::int64_t steadySeconds, std::int64_t secondsUntilBot);

 private:
  /// A player's search, from the tap on the button to the battle.
  struct Search {
    std::int64_t beganAtSeconds;
    std::int64_t lastSeenAtSeconds = beganAtSeconds;
    bool hasMetOpponent = false;  // has been in a room with another player
  };
  struct Player {
    std::string id;  // empty if the room has no guest
    std::string address = {};
    int trophy = 0;
    std::int64_t searchBeganAtSeconds = 0;
    bool hasEntered = false;
    bool operator==(const std::string& user) const { return id == user; }
  };
  struct Room {
    std::string name;
    RoomName game;
    Player master, guest;
    std::vector<std::string> regions;
    std::int64_t createdAtSeconds, lastRequestAtSeconds;
    std::int64_t matchedAtSeconds = 0;  // when the guest was sent to the room
    bool isRestrictedToBots = false;    // the master only meets bots
    bool hasBegun = false;
    // Whether a guest has entered and left before the battle. The master's client then leaves too. This isn't
    // a missed match, even if another guest is already on the way.
    bool hasBeenAbandoned = false;
    int winStreak = 0;  // win streak of the player who created the room
    bool HasNoGuest() const { return guest.id.empty(); }
    bool HasBothPlayers() const { return master.hasEntered && guest.hasEntered; }
  };
  Room* FindRoom(const std::string& name);
  Room* FindRoomOf(const std::string& user);
  static bool IsCreationOverdue(const Room& room, std::int64_t steadySeconds);
  void Remove(const Room& room);
  std::int64_t GetTrophyLimitSeconds(const RoomName& game) const;
  Room* FindBestRoom(const Room& wanted, std::int64_t steadySeconds);
  MatchAssignment AssignGuest(const Player& guest, Room& room, std::int64_t steadySeconds);
  void RemoveGuest(Room& room, std::int64_t steadySeconds);
  void RecordMissedMatch(const Player& player, std::int64_t steadySeconds, int times = 1);
  void Leave(Room& room, const std::string& user, std::int64_t steadySeconds);
  bool IsRestrictedToBots(const Player& player, std::int64_t steadySeconds) const;

  RandomSource& m_random;
  UsageLimits& m_usageLimits;
  std::unordered_map<std::string, Search> m_searches;  // by user
  std::vector<Room> m_rooms;                           // oldest first
  std::size_t m_assignedBotCount = 0;
  std::optional<std::int64_t> m_secondsUntilBot;  // empty on a server without bots
};

}  // namespace Viza
