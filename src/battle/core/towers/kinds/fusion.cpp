#include "battle/core/battle.h"
#include "battle/core/towers/normal_tower_base.h"

namespace Viza {
namespace {

/// Merges with every kind.
class Fusion : public NormalTowerBase {
  TowerStats Stats() const override { return {1.5f, 0, 0, 40, 10, 20}; }
  VizaLook Look() const override { return {.rainbow = true}; }
  bool Transfusable() const override { return true; }

  bool MergeTo(NormalTowerBase& target) override {
    if (!NormalTowerBase::MergeTo(target)) return false;
    target.ActAfterMerge(target);  // what the other one does when it is merged happens too
    return true;
  }
};
const TowerFactory::Entry<Fusion> s_fusion{VizaType::Fusion};

}  // namespace
}  // namespace Viza
