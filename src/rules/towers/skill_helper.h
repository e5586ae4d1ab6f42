#pragma once
#include "rules/towers/base_skill_data_asset.h"

namespace Viza::SkillHelper {

float CalculateSkillValue(const BaseSkillDataAsset& skill, int classLevel);
float CaclulateSkillCoolTime(const BaseSkillDataAsset& skill, int classLevel);
float CaclulateSkillDuration(const BaseSkillDataAsset& skill, int classLevel);

/// Converts seconds into milliseconds of the battle's clock.
constexpr float SkillTimeValueAsTimeStampTick(float seconds) { return seconds * 1000; }

struct PassiveSkill {
  SkillEffectType effectType{};
  float value = 0;
};

struct GainedSP {
  int total = 0;
  int fromSkills = 0;  // the part of `total` that comes from skills
};

/// Decides whether the skill doubles the SP for a kill. A GainDoubleSPRate skill does so with a probability
/// of `value` percent. For skills of other types, no random number is drawn.
bool RollDoubleGain(const PassiveSkill& skill);

/// Returns the SP for a kill after applying the king's passive skills. Some of them use random numbers.
template <class Skills>
GainedSP GetSkillBuffedGainedSP(int gain, Skills&& skills) {
  int total = gain;
  for (const PassiveSkill& skill : skills)
    if (RollDoubleGain(skill)) total *= 2;
  return {total, total - gain};
}

}  // namespace Viza::SkillHelper
