#include "battle/core/battle.h"
#include "battle/core/monsters/field_aid.h"
#include "battle/core/towers/normal_tower_base.h"
#include "rules/towers/viza_type.h"

namespace Viza {
namespace {

/// When it is merged, it removes a pip from a random die of the opponent.
class Ninja : public NormalTowerBase {
  TowerStats Stats() const override { return {1.2f, -0.04f, 0, tdFactor.bd, tdFactor.cld, tdFactor.pud}; }

  void ActAfterMerge(NormalTowerBase& target) override {
    if (!GetBattle().IsCoopLike()) FieldAid::StartToKill(target.fieldPosition, *player);
  }

  const ConstantsNinjaFactor& tdFactor = Tuning().towers.ninja;
};
const TowerFactory::Registration<Ninja> s_ninja{VizaType::Ninja};

}  // namespace
}  // namespace Viza
