#pragma once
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

/// A skill that can double the summon points of a kill has its chance, in percent. Others draw nothing.
bool DoublesGain(const PassiveSkill& skill);

/// The summon points of a kill, with a king's passive skills.
template <class Skills>
GainedSP GetSkillBuffedGainedSP(int gain, Skills&& skills) {
  int total = gain;
  for (const PassiveSkill& skill : skills)
    if (DoublesGain(skill)) total *= 2;
  return {total, total - gain};
}

}  // namespace Viza::SkillHelper
