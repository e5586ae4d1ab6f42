#include "texts/towers.h"

#include "rules/towers/viza_type.h"

namespace Viza {

static std::string_view SkillText(NormalTowerSkillType skill, bool isDesc) {
  switch (skill) {
#define SKILL(value, key)           \
  case NormalTowerSkillType::value: \
    return isDesc ? Texts::towerSkill_##key##_desc() : Texts::towerSkill_##key##_title();
    SKILL(AdditionalSummon, additionalSummon)
    SKILL(EquivalentSummon, equivalentSummon)
    SKILL(RapidGrowth, rapidGrowth)
    SKILL(UnlimitedGrowth, unlimitedGrowth)
    SKILL(DoubleCombo, doubleCombo)
    SKILL(UnlimitedCombo, unlimitedCombo)
    SKILL(ContinuousTransformation, continuousTransformation)
    SKILL(GhostlyTouch, ghostlyTouch)
    SKILL(StunPunch, stunPunch)
    SKILL(SupersonicBullet, supersonicBullet)
    SKILL(DeadlyBoomerang, deadlyBoomerang)
    SKILL(BondOfSeven, bondOfSeven)
    SKILL(DoubleIncrease, doubleIncrease)
    SKILL(LandmineEnhancement, landmineEnhancement)
    SKILL(SoloRampage, soloRampage)
    SKILL(NanoMagnet, nanoMagnet)
#undef SKILL
    case NormalTowerSkillType::None:
      break;
  }
  return {};
}

std::string_view Texts::GetNormalTowerSkillTitle(NormalTowerSkillType skill) {
  return SkillText(skill, false);
}
std::string_view Texts::GetNormalTowerSkillDesc(NormalTowerSkillType skill) { return SkillText(skill, true); }

}  // namespace Viza
