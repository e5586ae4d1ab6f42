#pragma once
#include <string>
#include <unordered_map>

#include "online/rooms/room_value.h"
#include "rules/battles/property_key.h"

namespace Viza {

/// A property of StringCache without its static type, for code that handles all of them.
struct PropertyInfo {
  Writer writer;
  Handshake handshake;
  RoomValue startValue;        // null if the property has no start value, or if it depends on the player
  std::size_t type;            // index of the type in RoomValue
  bool isForDungeons = false;  // in other modes, the property keeps its start value
  std::size_t maxBytes = 256;  // maximum size in bytes when sent

  /// Returns whether the value has the right type and isn't too large. Also returns true for null, which
  /// removes the property.
  bool Accepts(const RoomValue& value) const;
};

struct PropertyNameHash : std::hash<std::string_view> {
  using is_transparent = void;
};
// The key is the property's name.
using PropertyInfos = std::unordered_map<std::string, PropertyInfo, PropertyNameHash, std::equal_to<>>;

const PropertyInfos& GetMemberPropertyInfos();
const PropertyInfos& GetRoomPropertyInfos();

inline const PropertyInfo* FindPropertyInfo(const PropertyInfos& infos, std::string_view name) {
  const auto found = infos.find(name);
  return found == infos.end() ? nullptr : &found->second;
}

}  // namespace Viza
