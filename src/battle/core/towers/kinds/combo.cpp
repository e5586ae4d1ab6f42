#include "battle/core/towers/kinds/combo_tower.h"
#include "battle/core/towers/kinds/special_fusion_act.h"
#include "rules/constants/board.h"
#include "rules/towers/viza_type.h"

namespace Viza {
namespace {

/// Merging Combos makes all Combos of their owner stronger.
class Combo : public ComboTower<ConstantsComboFactor>, public ISpecialFusionAct {
 public:
  Combo() : ComboTower(Tuning().towers.combo) {}

 private:
  int Counter() const override { return player->Combo; }
  AdditionalStat AdditionalAlpha() const override {
    return MakeStat(AdditionalType::DamagePerCombo, DamagePerCombo(), Unit::Integer);
  }
  std::vector<TowerSkill> TowerSkills() const override {
    return {{3, NormalTowerSkillType::DoubleCombo, {{tdFactor.nsdcp, Unit::Percent}}}};
  }

  void ActAfterMerge(NormalTowerBase& target) override {
    const bool isDouble = RollSkill(NormalTowerSkillType::DoubleCombo, tdFactor.nsdcp);
    if (isDouble) player->PlayTowerSkillFx(target.fieldPosition, NormalTowerSkillType::DoubleCombo);
    player->Combo += isDouble ? 2 : 1;
  }

  // ---- UnlimitedCombo
  // No class level unlocks this skill yet. It allows a Fusion with seven pips to merge into a Combo with
  // seven pips. The Combo keeps its pips.
  bool IsSpecialCase() const override {
    return dotCount == Constants::maxDotCount && HasSkill(NormalTowerSkillType::UnlimitedCombo);
  }
  bool IsMergeableFromFusionTo(const NormalTowerBase& fusion) const override {
    return fusion.IsBasicallyMergeableTo(*this);
  }
  void ActWhileMergeFromFusion(NormalTowerBase&) override {
    player->VizaField.PlaceNormalTower(fieldPosition, vizaType, dotCount, VizaCreationType::Merge);
  }
};
const TowerFactory::Registration<Combo> s_combo{VizaType::Combo};

}  // namespace
}  // namespace Viza
