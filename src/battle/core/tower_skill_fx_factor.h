#pragma once
#include <optional>
#include <string>

#include "online/rooms/room_value.h"
#include "rules/battles/field_position.h"
#include "rules/towers/tower_types.h"

namespace Viza {

/// The message that makes the other client show the effect of a die's skill.
struct TowerSkillFxFactor {
  static constexpr int Version = 1;
  std::string PlayerId;  // user id of the die's owner
  FieldPosition Position;
  NormalTowerSkillType SkillType{};

  RoomValues Encode() const;
  /// Returns nothing if the values are invalid or have another version.
  static std::optional<TowerSkillFxFactor> Decode(const RoomValues& values);
};

}  // namespace Viza
