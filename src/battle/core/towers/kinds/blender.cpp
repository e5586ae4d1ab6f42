#include "battle/core/battle.h"
#include "battle/core/monsters/field_aid.h"
#include "battle/core/towers/normal_tower_base.h"
#include "rules/random_number_gen.h"
#include "rules/towers/viza_type.h"

namespace Viza {
namespace {

/// Can be dragged onto a die of another kind with equal pips. It then replaces that die. All Blenders of the
/// player share a count. Each time a Blender is dragged onto a die, that die's pips are added to the count.
/// When the count has reached four, the next such move also adds a pip to one or two other dice. The count
/// then starts again with the pips of the die onto which the Blender was dragged.
class Blender : public NormalTowerBase {
  enum BlendMode { NORMAL_MODE, OVER_CHARGE_MODE };
  static constexpr int OVER_CHARGE_POINT = 4;

  TowerStats Stats() const override {
    return {tdFactor.bc, tdFactor.clc, tdFactor.puc, tdFactor.bd, tdFactor.cld, tdFactor.pud};
  }
  UpgradeValue<float> AdditionalUpgradeChance() const {
    return {tdFactor.baur, tdFactor.claur, tdFactor.puaur};
  }
  AdditionalStat AdditionalAlpha() const override {
    return MakeStat(AdditionalType::AdditionalUpgradeProbability, AdditionalUpgradeChance(), Unit::Percent);
  }
  VizaLook Look() const override { return {.strong = IsOverChargeMode()}; }

  bool IsMergeableTo(const NormalTowerBase& target) const override { return IsBasicallyMergeableTo(target); }
  bool MergeTo(NormalTowerBase& target) override {
    if (!IsMergeableTo(target)) return false;
    if (target.vizaType == vizaType) {
      NormalTowerBase::MergeTo(target);
    } else {
      VizaField& field = player->VizaField;
      field.RemoveNormalTower(target.fieldPosition, VizaCreationType::Default);
      field.RemoveNormalTower(fieldPosition, VizaCreationType::Default);
      field.PlaceNormalTower(target.fieldPosition, vizaType, dotCount, VizaCreationType::Default);
    }
    BlendPointUp(target);
    return true;
  }

  bool IsOverChargeMode() const { return player->BlendMode == OVER_CHARGE_MODE; }
  void ChangeMode(BlendMode mode) { player->BlendMode = mode; }

  void BlendPointUp(const NormalTowerBase& target) {
    int points = target.dotCount;
    if (IsOverChargeMode()) {
      RunOtherUpgradeEffect(target.fieldPosition);
    } else {
      points += player->BlendPoint;
    }
    ChangeMode(points >= OVER_CHARGE_POINT ? OVER_CHARGE_MODE : NORMAL_MODE);
    player->BlendPoint = points;
    BlendPointChanged(points, target.centre);
  }
  void RunOtherUpgradeEffect(FieldPosition from) const {
    FieldAid::StartToBlender(from, *player, IsAddUpgrade(RandomNumberGen::NextDouble()) ? 2 : 1);
  }
  void BlendPointChanged(int points, Vec2 at) const {
    GetBattle().Show({.kind = Cue::Number, .name = "Text/BlendPoint", .at = at, .number = points});
  }
  /// Returns whether a second die is upgraded. `random` is a random number from 0 to 1.
  bool IsAddUpgrade(double random) const {
    return double{ValueOf(AdditionalUpgradeChance(), GetTowerPowerUp())} >= random;
  }

  const ConstantsBlenderFactor& tdFactor = Tuning().towers.blender;
};
const TowerFactory::Registration<Blender> s_blender{VizaType::Blender};

}  // namespace
}  // namespace Viza
