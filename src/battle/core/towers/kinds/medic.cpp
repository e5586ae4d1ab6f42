#include "battle/core/battle.h"
#include "battle/core/monsters/field_aid.h"
#include "battle/core/towers/normal_tower_base.h"
#include "rules/towers/viza_type.h"

namespace Viza {
namespace {

/// When it is merged, it adds a pip to a random die of the other player.
class Medic : public NormalTowerBase {
  TowerStats Stats() const override { return {1.5f, 0, 0, 20, 15, 40}; }

  void ActAfterMerge(NormalTowerBase& target) override {
    FieldAid::StartToCure(target.fieldPosition, *player);
  }
};
const TowerFactory::Registration<Medic> s_medic{VizaType::Medic};

}  // namespace
}  // namespace Viza
