#include "battle/core/battle.h"
#include "battle/core/towers/kinds/special_fusion_act.h"
#include "battle/core/towers/normal_tower_base.h"
#include "rules/towers/viza_type.h"

namespace Viza {
namespace {

/// Can merge with dice of any kind.
class Fusion : public NormalTowerBase {
  TowerStats Stats() const override { return {1.5f, 0, 0, 40, 10, 20}; }
  VizaLook Look() const override { return {.rainbow = true}; }
  bool Transfusable() const override { return true; }

  static bool IsSpecial(const ISpecialFusionAct* role) { return role && role->IsSpecialCase(); }
  bool IsMergeableTo(const NormalTowerBase& target) const override {
    const auto* role = dynamic_cast<const ISpecialFusionAct*>(&target);
    return IsSpecial(role) ? role->IsMergeableFromFusionTo(*this) : NormalTowerBase::IsMergeableTo(target);
  }
  void ActWhileMerge(NormalTowerBase& target) override {
    auto* role = dynamic_cast<ISpecialFusionAct*>(&target);
    IsSpecial(role) ? role->ActWhileMergeFromFusion(*this) : NormalTowerBase::ActWhileMerge(target);
  }
  bool MergeTo(NormalTowerBase& target) override {
    if (!NormalTowerBase::MergeTo(target)) return false;
    target.ActAfterMerge(target);  // the target's kind may have an effect after a merge
    return true;
  }
};
const TowerFactory::Registration<Fusion> s_fusion{VizaType::Fusion};

}  // namespace
}  // namespace Viza
