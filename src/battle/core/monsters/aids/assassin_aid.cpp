#include "battle/core/battle.h"
#include "battle/core/monsters/field_aid.h"
#include "battle/core/towers/normal_tower_base.h"
#include "battle/core/tuning.h"

namespace Viza {
namespace {

/// Removes a pip from a die of the other side, or the whole die if that was its last pip. In games with a
/// partner, the die keeps its pips.
class AssassinAid : public FieldAid {
 public:
  const char* AidName() const override { return "Assassin"; }

 protected:
  Look GetLook() const override { return {.projectile = "Projectile/Shuriken", .hasAlarm = true}; }
  float GetTotalTime() const override { return Tuning().towers.ninja.aakt; }

  void Arrived() override {
    UpdateRemoteTarget();
    if (const NormalTowerBase* viza = FindLocalTarget()) {
      VizaField& field = viza->player->VizaField;
      const int pips = viza->dotCount - (GetBattle().IsCoopLike() ? 0 : 1);
      if (pips >= 1) {
        field.PlaceNormalTower(dstPos, viza->vizaType, pips, VizaCreationType::AfterAssassin);
      } else if (viza->vizaType == dstVizaType) {
        field.RemoveNormalTower(dstPos, VizaCreationType::AfterAssassin);
      }
    }
    ShowArrival("BossAttackExplosion", "Effect/ExpVizaShot");
  }
};
const GamePools::Registration<AssassinAid> s_assassinAid("Support/AssassinAid");

}  // namespace
}  // namespace Viza
