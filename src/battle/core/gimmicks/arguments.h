#pragma once
#include <optional>
#include <string>

#include "rules/battles/battle_types.h"
#include "rules/battles/field_position.h"

namespace Viza {

struct RoomEntry;
struct RoomValue;

namespace Gimmick {

/// An obstacle on a slot, as stored in the players' properties. The type None means that the slot has no
/// obstacle.
struct Arguments {
  std::string ID;  // the user whose client has stored the obstacle
  Viza::FieldPosition FieldPosition;
  int CreationServerTimestamp = 0;
  Types Type{};
  Viza::ItemTypes ItemType{};
  int HP = 0;

  RoomValue ToProperty(const std::string& userId, int creationServerTimestamp) const;
  /// Returns nothing if the entry has another purpose or is invalid.
  static std::optional<Arguments> TryGetFrom(const RoomEntry& entry);
  /// Returns the arguments that mean "no obstacle" for a slot.
  static Arguments GetRemove(Viza::FieldPosition at) { return {.FieldPosition = at}; }
};

}  // namespace Gimmick
}  // namespace Viza
