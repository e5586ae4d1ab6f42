#pragma once
#include <string>
#include <unordered_map>

#include "online/rooms/room_value.h"
#include "rules/battles/property_key.h"

namespace Viza {

/// A property of StringCache without its static type, for code that handles all of them.
struct ToldRow {
  Writer writer;
  Handshake handshake;
  RoomValue start;            // null if the property has no start value, or if it depends on the player
  std::size_t type;           // index of the type in RoomValue
  std::size_t longest = 256;  // maximum size in bytes when sent

  /// Returns whether the value has the right type and isn't too large. Also returns true for null, which
  /// removes the property.
  bool Takes(const RoomValue& value) const;
};

struct ToldHash : std::hash<std::string_view> {
  using is_transparent = void;
};
using ToldRows = std::unordered_map<std::string, ToldRow, ToldHash, std::equal_to<>>;  // by name

const ToldRows& ToldOfMembers();
const ToldRows& ToldOfRooms();

inline const ToldRow* FindTold(const ToldRows& rows, std::string_view name) {
  const auto found = rows.find(name);
  return found == rows.end() ? nullptr : &found->second;
}

}  // namespace Viza
