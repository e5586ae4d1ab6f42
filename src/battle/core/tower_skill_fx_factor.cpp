#include "battle/core/tower_skill_fx_factor.h"

#include "battle/core/read_values.h"
#include "engine/log.h"
#include "rules/towers/viza_type.h"

namespace Viza {

RoomValues TowerSkillFxFactor::Encode() const {
  return {Version, PlayerId, Position.GetHashCode(), static_cast<int>(SkillType)};
}

std::optional<TowerSkillFxFactor> TowerSkillFxFactor::Decode(const RoomValues& values) {
  const auto read = ReadValues<int, std::string, int, int>(values);
  if (!read || values.size() != 4 || std::get<0>(*read) != Version) return {};
  const auto& [version, playerId, position, skill] = *read;
  const FieldPosition at = FieldPosition::Parse(position);
  const char* problem = playerId.empty()                                           ? "PlayerId is null."
                        : !FieldPosition::Validate(at.x, at.y)                     ? "FieldPosition is null."
                        : NameOf(static_cast<NormalTowerSkillType>(skill)).empty() ? "Failed parse SkillType."
                                                                                   : nullptr;
  if (problem) {
    LogWarning(std::string("[TowerSkill] Decode Error. ") + problem);
    return {};
  }
  return TowerSkillFxFactor{playerId, at, static_cast<NormalTowerSkillType>(skill)};
}

}  // namespace Viza
