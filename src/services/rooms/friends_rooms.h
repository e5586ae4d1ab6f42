#pragma once
#include <cstdint>
#include <deque>
#include <set>
#include <string>
#include <unordered_map>
#include <vector>

#include "rules/battles/battle_types.h"
#include "services/random_source.h"

namespace Viza {

class Database;

/// A room for friends. To enter, a friend needs the same version of the game, and must have chosen the same
/// mode and dungeon.
struct FriendsRoom {
  GameMode mode{};
  std::string version, region, dungeonId = {};
  // The network address of the player who opened it; after a restart, of the first player whose game sends
  // its code.
  std::string address = {};
  std::string owner = {};  // the user who opened it
};

/// Where the owner of a friends' room is when a guest enters the code.
enum class FriendsHostStatus {
  Waiting,
  Away,  // but perhaps on the way back
  Gone,  // not expected back, for example because they are in another room
};

/// The rooms that players open for friends, who enter with a code.
///
/// A code is valid while its room exists. Without a room, it is valid for an hour, because the owner may
/// come back. Until it has expired, no other room gets the same code. The codes of existing rooms survive a
/// restart of the server. `steadySeconds` is the time of `RoomApi::getSteadySeconds`.
class FriendsRooms {
 public:
  FriendsRooms(Database& database, RandomSource& random);

  /// Returns a free code for a new room; empty if none was found.
  std::string CreateCode(const std::string& owner, FriendsRoom room, std::int64_t steadySeconds);
  /// Null if the code is unknown or has expired.
  const FriendsRoom* Find(const std::string& code, std::int64_t steadySeconds) const;
  /// Allows a user who has entered the code to enter the room. `address` is where the request came from.
  void AllowEntry(const std::string& user, const std::string& code, const std::string& address);
  /// Whether the user may enter the room of this name. `CreateCode` or `AllowEntry` must have allowed it, and
  /// the code must still be valid.
  bool CanEnter(const std::string& user, const std::string& name, std::int64_t steadySeconds);
  std::string GetMemoryBudgetAddress(const std::string& name);
  /// Call it when a room has been created; does nothing if it isn't a room for friends.
  void OnRoomCreated(const std::string& name, std::int64_t unixSeconds);
  /// Call it when a room has been closed. The room is no longer restored after a restart.
  void OnRoomClosed(const std::string& name, std::int64_t steadySeconds);
  /// Deletes expired codes, a few at a time. Codes from before a restart expire an hour after the first call,
  /// unless their rooms are opened again.
  void DeleteExpiredCodes(std::int64_t steadySeconds);

 private:
  struct Entry {
    FriendsRoom room;
    std::int64_t withoutRoomSince = 0;  // since when there has been no room with this code
    std::set<std::string> users;        // the users who may enter
    bool hasRoom = false;
    // Set after a restart: the name of the room's row in the database, which is deleted with the code.
    std::string restoredName = {};
    bool IsValid(std::int64_t steadySeconds) const;
  };
  Entry* FindEntry(const std::string& name);
  void DeleteSavedRoom(const std::string& name);

  Database& m_database;
  RandomSource& m_random;
  std::unordered_map<std::string, Entry> m_rooms;  // the key is the code
  /// May include codes that are already deleted.
  std::deque<std::pair<std::int64_t, std::string>> m_codesByAge;
  /// Codes from before a restart, until the first call of DeleteExpiredCodes.
  std::vector<std::string> m_restoredCodes;
};

}  // namespace Viza
