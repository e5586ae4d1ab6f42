#pragma once
#include <cstdint>
#include <deque>
#include <set>
#include <string>
#include <unordered_map>
#include <vector>

#include "rules/battles/battle_types.h"
#include "services/chance.h"

namespace Viza {

class Database;

/// What a friend must agree on to come in.
struct FriendsRoom {
  GameMode mode{};
  std::string version, region, dungeonId = {};
  std::string address = {};  // of who has opened it; after a start, of who asks for it first
  std::string owner = {};    // who that was
};

/// What a guest can expect of the friend who has given him a code.
enum class FriendsHost {
  Waits,
  Away,  // and may be on his way back
  Gone,  // to his lobby, or into another room
};

/// The rooms that players open for friends, who come in by a code.
///
/// A code is good as long as its room stands, however long its owner waits there, and for an hour before and
/// after: he may come back. It leads into no other room. It outlives the services.
class FriendsRooms {
 public:
  FriendsRooms(Database& database, Chance& chance);

  /// The code of a new room; empty when nearly all are taken.
  std::string Open(const std::string& owner, FriendsRoom room, std::int64_t now);
  /// Null for a code that leads nowhere.
  const FriendsRoom* Find(const std::string& code, std::int64_t now) const;
  /// The user knows the code, and has said it from this address.
  void Invite(const std::string& user, const std::string& code, const std::string& address);
  /// Whether a room of this name waits for the user.
  bool MayEnter(const std::string& user, const std::string& name, std::int64_t now);
  std::string AddressOf(const std::string& name);
  /// The room of this name stands, if it is one for friends. At a Unix second.
  void Make(const std::string& name, std::int64_t now);
  /// It is gone, and the services' next start needn't know it.
  void Close(const std::string& name, std::int64_t now);
  /// Deletes expired codes, a few at a time. Those from before a restart expire an hour after the first call,
  /// unless their rooms are opened again.
  void ForgetOld(std::int64_t now);

 private:
  struct Entry {
    FriendsRoom room;
    std::int64_t emptySince = 0;  // unless it stands
    std::set<std::string> users;  // its owner, and who has said the code
    bool stands = false;
    std::string savedName = {};  // set after a restart: the room's row in the database, deleted with the code
    bool IsGood(std::int64_t now) const;
  };
  Entry* EntryOf(const std::string& name);
  void DeleteRow(const std::string& name);

  Database& m_database;
  Chance& m_chance;
  std::unordered_map<std::string, Entry> m_rooms;            // by their codes
  std::deque<std::pair<std::int64_t, std::string>> m_byAge;  // also of some that are gone
  std::vector<std::string> m_restored;  // codes from before a restart whose hour hasn't begun
};

}  // namespace Viza
