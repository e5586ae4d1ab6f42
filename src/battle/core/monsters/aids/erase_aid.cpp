#include "battle/core/battle.h"
#include "battle/core/monsters/boss_attack_aid.h"
#include "rules/constants/battle.h"

namespace Viza {
namespace {

/// The sickle of the Grim Reaper, which removes a die.
class EraseAid : public BossShotAid {
 public:
  const char* AidName() const override { return "Erase"; }

 protected:
  Look GetLook() const override {
    return {.projectile = "Projectile/Sickle",
            .crosshair = "Crosshair/EraseCrosshair",
            .shotEffect = "Effect/GrimReaperShot",
            .shotSound = "BossAttackSickle"};
  }
  float GetTotalTime() const override { return Constants::eraserKillingTime; }
  void Hit(const NormalTowerBase&) override {
    dstPlayer->VizaField.RemoveNormalTower(dstPos, VizaCreationType::AfterGrimReaper);
  }
};
const GamePools::Registration<EraseAid> s_eraseAid("Support/EraseAid");

}  // namespace
}  // namespace Viza
