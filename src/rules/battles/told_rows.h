#pragma once
#include <string>
#include <unordered_map>

#include "online/rooms/room_value.h"
#include "rules/battles/told.h"

namespace Viza {

/// A line of StringCache for those who go through all of them, whatever their types.
struct ToldRow {
  Writer writer;
  Handshake handshake;
  RoomValue start;            // null: nothing, or something else for each player
  std::size_t type;           // the place in RoomValue
  std::size_t longest = 256;  // bytes in a message: far more than it ever needs

  /// Of its type, and no longer than it may be, nor much greater in memory. Null removes any.
  bool Takes(const RoomValue& value) const;
};

struct ToldHash : std::hash<std::string_view> {
  using is_transparent = void;
};
using ToldRows = std::unordered_map<std::string, ToldRow, ToldHash, std::equal_to<>>;  // by name

const ToldRows& ToldOfMembers();
const ToldRows& ToldOfRooms();

/// Null for a name that is not in the table.
inline const ToldRow* FindTold(const ToldRows& rows, std::string_view name) {
  const auto found = rows.find(name);
  return found == rows.end() ? nullptr : &found->second;
}

}  // namespace Viza
