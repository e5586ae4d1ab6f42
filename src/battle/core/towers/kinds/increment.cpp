#include "battle/core/battle.h"
#include "battle/core/towers/normal_tower_base.h"
#include "rules/towers/viza_type.h"

namespace Viza {
namespace {

/// Can be merged with a die of any kind that has the same number of pips. The other die gains a pip, or
/// sometimes two with the skill DoubleIncrease.
class Increment : public NormalTowerBase {
  static constexpr float doubleIncreaseRate = 0.17f;

  TowerStats Stats() const override { return {1.5f, 0, 0, 10, 10, 10}; }
  std::vector<TowerSkill> TowerSkills() const override {
    return {{3, NormalTowerSkillType::DoubleIncrease, {{doubleIncreaseRate, Unit::Percent}}}};
  }
  VizaLook Look() const override { return {.rainbow = true}; }

  bool IsMergeableTo(const NormalTowerBase& target) const override { return IsBasicallyMergeableTo(target); }
  bool MergeTo(NormalTowerBase& target) override {
    if (!IsMergeableTo(target)) return false;
    const bool isDouble = RollSkill(NormalTowerSkillType::DoubleIncrease, doubleIncreaseRate);
    if (isDouble) player->PlayTowerSkillFx(target.fieldPosition, NormalTowerSkillType::DoubleIncrease);
    // The new number of pips may be above seven. PlaceNormalTower limits it, but needs the unlimited number
    // to calculate how many pips the die had before.
    const int addedPips = isDouble ? 2 : 1;
    const VizaCreationType why = isDouble ? VizaCreationType::IncrementDouble : VizaCreationType::Increment;
    player->VizaField.PlaceNormalTower(target.fieldPosition, target.vizaType, dotCount + addedPips, why);
    player->VizaField.RemoveNormalTower(fieldPosition, why);
    return true;
  }
};
const TowerFactory::Registration<Increment> s_increment{VizaType::Increment};

}  // namespace
}  // namespace Viza
