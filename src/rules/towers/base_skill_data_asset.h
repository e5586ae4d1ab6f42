#pragma once
#include <string>

#include "rules/towers/skill_types.h"

namespace Viza {

/// A skill of king towers, from which the battle makes the running skill. Times in seconds.
struct BaseSkillDataAsset {
  VimoSkill Skill{};
  Viza::SkillCategory SkillCategory{};
  Viza::SkillEffectType SkillEffectType{};
  Viza::SlotBuffType SlotBuffType{};
  float BaseValue = 0;  // at class level 1
  float ClassLevelPerValue = 0;
  float BaseCoolTime = 0;
  float ClassLevelPerCoolTime = 0;  // by which each level shortens it
  float BaseDuration = 0;
  float ClassLevelPerDuration = 0;
  std::string SkillSprite;
};
BOOST_DESCRIBE_STRUCT(BaseSkillDataAsset, (),
                      (Skill, SkillCategory, SkillEffectType, SlotBuffType, BaseValue, ClassLevelPerValue,
                       BaseCoolTime, ClassLevelPerCoolTime, BaseDuration, ClassLevelPerDuration, SkillSprite))

}  // namespace Viza
