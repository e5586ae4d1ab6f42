#include "battle/core/battle.h"
#include "battle/core/monsters/boss.h"
#include "battle/core/monsters/boss_attack_aid.h"
#include "rules/constants/battle.h"

namespace Viza {
namespace {

/// Locks a slot for some time. Once locked, the slot stays locked even if the boss dies.
class PrisonAid : public BossAttackAid {
 protected:
  bool NeedsBoss(int elapsed) const override { return elapsed < 0; }

  void Logic(int elapsed) override {
    constexpr int time = static_cast<int>(Constants::prisonTime * 1000);
    if (elapsed >= time) return Finish();
    if (remainedSec == 0 && boss) {
      GetBattle().Show(
          {.kind = Cue::Effect, .name = "Effect/BeholderShot", .at = boss->Position(), .shownOn = boss});
      PlaySound("BossAttackPrison");
    }
    remainedSec = static_cast<float>(time - elapsed) / 1000;
    const bool isNearlyOver = static_cast<float>(elapsed) / time >= 0.95f;
    if (GetBattle().IsMaster())
      dstPlayer->VizaField.FindSlot(dstPos)->buff.AddBuffInThisFrame(SlotBuffType::Prison,
                                                                     isNearlyOver ? 0.5f : 1);
  }
};
const GamePools::Registration<PrisonAid> s_prisonAid("Support/PrisonAid");

}  // namespace
}  // namespace Viza
