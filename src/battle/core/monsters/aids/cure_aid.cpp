#include "battle/core/battle.h"
#include "battle/core/monsters/field_aid.h"
#include "battle/core/towers/normal_tower_base.h"
#include "rules/constants/battle.h"
#include "rules/constants/board.h"

namespace Viza {
namespace {

/// Adds a pip to a die of the other player. Sent when a Medic is merged.
class CureAid : public FieldAid {
 public:
  const char* AidName() const override { return "Cure"; }

 protected:
  Look GetLook() const override { return {.projectile = "Projectile/Cure"}; }
  float GetTotalTime() const override { return Constants::cureAidKillingTime; }

  void Arrived() override {
    UpdateRemoteTarget();
    if (const NormalTowerBase* viza = FindLocalTarget())
      viza->player->VizaField.PlaceNormalTower(dstPos, viza->vizaType,
                                               std::min(viza->dotCount + 1, Constants::maxDotCount),
                                               VizaCreationType::AfterAssassin);
    ShowArrival("CureExplosion", "Effect/CureExplosion");
  }
};
const GamePools::Registration<CureAid> s_cureAid("Support/CureAid");

}  // namespace
}  // namespace Viza
