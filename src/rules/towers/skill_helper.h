#pragma once
#include <span>

#include "rules/towers/base_skill_data_asset.h"

namespace Viza::SkillHelper {

// What a skill has at a class level
float CalculateSkillValue(const BaseSkillDataAsset& skill, int classLevel);
float CaclulateSkillCoolTime(const BaseSkillDataAsset& skill, int classLevel);
float CaclulateSkillDuration(const BaseSkillDataAsset& skill, int classLevel);

/// In milliseconds of the battle's clock.
constexpr float SkillTimeValueAsTimeStampTick(float seconds) { return seconds * 1000; }

/// A passive skill at work.
struct PassiveSkill {
  SkillEffectType effectType{};
  float value = 0;
};

struct GainedSP {
  int total = 0;
  int added = 0;  // by skills
};

/// The summon points of a kill: each skill that can double them has its chance, in percent.
GainedSP GetSkillBuffedGainedSP(int gain, std::span<const PassiveSkill> skills);

}  // namespace Viza::SkillHelper
