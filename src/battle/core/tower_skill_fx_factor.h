#pragma once
#include <optional>
#include <string>

#include "online/rooms/room_value.h"
#include "rules/battles/field_position.h"
#include "rules/towers/tower_types.h"

namespace Viza {

/// Tells the other client that a die's skill has acted, so that it shows it too.
struct TowerSkillFxFactor {
  static constexpr int Version = 1;
  std::string PlayerId;  // whose die it is
  FieldPosition Position;
  NormalTowerSkillType SkillType{};

  RoomValues Encode() const;
  /// None when the values come from another version or make no sense.
  static std::optional<TowerSkillFxFactor> Decode(const RoomValues& values);
};

}  // namespace Viza
