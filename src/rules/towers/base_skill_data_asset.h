#pragma once
#include <string>

#include "rules/towers/skill_types.h"

namespace Viza {

/// The data of a king tower's skill. Times are in seconds.
struct BaseSkillDataAsset {
  VimoSkill Skill{};
  Viza::SkillCategory SkillCategory{};
  Viza::SkillEffectType SkillEffectType{};
  Viza::SlotBuffType SlotBuffType{};
  float BaseValue = 0;  // at class level 1
  float ClassLevelPerValue = 0;
  float BaseCoolTime = 0;
  float ClassLevelPerCoolTime = 0;  // subtracted for each further class level
  float BaseDuration = 0;
  float ClassLevelPerDuration = 0;
  std::string SkillSprite;
};
BOOST_DESCRIBE_STRUCT(BaseSkillDataAsset, (),
                      (Skill, SkillCategory, SkillEffectType, SlotBuffType, BaseValue, ClassLevelPerValue,
                       BaseCoolTime, ClassLevelPerCoolTime, BaseDuration, ClassLevelPerDuration, SkillSprite))

}  // namespace Viza
