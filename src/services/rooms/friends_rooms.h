#pragma once
#include <cstdint>
#include <deque>
#include <set>
#include <string>
#include <unordered_map>

#include "rules/battles/battle_types.h"
#include "services/chance.h"

namespace Viza {

/// What a friend must agree on to come in.
struct FriendsRoom {
  GameMode mode{};
  std::string version, region, dungeonId = {};
  std::string address = {};  // of who has opened it
};

/// The rooms that players open for friends, who come in by a code.
///
/// A code is good for an hour, or until its room is gone. With the services all rooms end, so none is kept on
/// the disk.
class FriendsRooms {
 public:
  explicit FriendsRooms(Chance& chance) : m_chance(chance) {}

  /// The code of a new room; empty when nearly all are taken.
  std::string Open(const std::string& owner, FriendsRoom room, std::int64_t now);
  /// Null for a code that leads nowhere.
  const FriendsRoom* Find(const std::string& code, std::int64_t now) const;
  /// The user knows the code.
  void Invite(const std::string& user, const std::string& code);
  /// Whether a room of this name waits for the user.
  bool MayEnter(const std::string& user, const std::string& name, std::int64_t now) const;
  std::string AddressOf(const std::string& name) const;
  /// The room of this name is gone, if it was one for friends.
  void Close(const std::string& name);

 private:
  struct Entry {
    FriendsRoom room;
    std::int64_t openedAt = 0;
    std::set<std::string> users;  // its owner, and who has said the code
  };
  const Entry* EntryOf(const std::string& name) const;
  void ForgetOld(std::int64_t now);

  Chance& m_chance;
  std::unordered_map<std::string, Entry> m_rooms;            // by their codes
  std::deque<std::pair<std::int64_t, std::string>> m_byAge;  // also of some that are gone
};

}  // namespace Viza
