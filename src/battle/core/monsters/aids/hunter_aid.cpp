#include "battle/core/battle.h"
#include "battle/core/monsters/boss_attack_aid.h"
#include "battle/core/towers/normal_tower_base.h"
#include "rules/constants/battle.h"

namespace Viza {
namespace {

/// A shot of the Hunter. Removes a pip from a die, or the whole die if that was its last pip.
class HunterAid : public BossShotAid {
 public:
  const char* AidName() const override { return "Hunter"; }

 protected:
  Look GetLook() const override {
    return {.projectile = "Projectile/MGBullet",
            .crosshair = "Crosshair/HunterCrosshair",
            .shotEffect = "Effect/ShotBlast",
            .shotSound = "BossAttackShot",
            .muzzleOffset = {0, -0.2f},
            .curvature = 1};
  }
  float GetTotalTime() const override { return Constants::machineGunKillingTime; }
  void Hit(const NormalTowerBase& viza) override {
    VizaField& field = dstPlayer->VizaField;
    if (viza.dotCount > 1) {
      field.PlaceNormalTower(dstPos, viza.vizaType, viza.dotCount - 1, VizaCreationType::AfterHunter);
    } else if (viza.vizaType == dstVizaType) {
      field.RemoveNormalTower(dstPos, VizaCreationType::AfterHunter);
    }
  }
};
const GamePools::Registration<HunterAid> s_hunterAid("Support/HunterAid");

}  // namespace
}  // namespace Viza
