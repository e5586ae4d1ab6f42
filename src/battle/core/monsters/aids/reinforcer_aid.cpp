#include "battle/core/battle.h"
#include "battle/core/monsters/boss_attack_aid.h"
#include "battle/core/towers/normal_tower_base.h"
#include "rules/constants/battle.h"
#include "rules/constants/board.h"

namespace Viza {
namespace {

/// A shot of the Reinforcer, which adds a pip to a die.
class ReinforcerAid : public BossShotAid {
 public:
  const char* AidName() const override { return "Hunter"; }

 protected:
  Look GetLook() const override {
    return {.projectile = "Projectile/ReinforcerBullet",
            .crosshair = "Crosshair/CureCrosshair",
            .alarmVolume = 0.75f,
            .shotEffect = "Effect/ShotBlast",
            .shotSound = "BossAttackShot",
            .hitSound = "CureExplosion",
            .hitEffect = "Effect/CureExplosion",
            .muzzleOffset = {0, -0.2f},
            .curvature = 1};
  }
  float GetTotalTime() const override { return Constants::machineGunKillingTime; }
  void Hit(const NormalTowerBase& viza) override {
    dstPlayer->VizaField.PlaceNormalTower(dstPos, viza.vizaType,
                                          std::min(viza.dotCount + 1, Constants::maxDotCount),
                                          VizaCreationType::AfterHunter);
  }
};
const GamePools::Registration<ReinforcerAid> s_reinforcerAid("Support/ReinforcerAid");

}  // namespace
}  // namespace Viza
