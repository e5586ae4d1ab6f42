#include "battle/core/battle.h"
#include "battle/core/monsters/boss_attack_aid.h"
#include "battle/core/towers/normal_tower_base.h"
#include "rules/constants/battle.h"

namespace Viza {
namespace {

/// Aims at a die for a second and silences it.
class SilencerAid : public BossAttackAid {
 public:
  Flight GetFlight() const override {
    if (remainedSec == 0) return {};
    return {.crosshair = "Crosshair/SilenceCrosshair", .target = targetCentre};
  }

 protected:
  void Logic(int elapsed) override {
    constexpr int time = static_cast<int>(Constants::silencerAttackingTime * 1000);
    if (elapsed < time) {
      if (remainedSec == 0) PlaySound("BossAttackSilenceTarget");
      remainedSec = static_cast<float>(time - elapsed) / 1000;
      return;
    }
    if (NormalTowerBase* viza = GetViza(); viza && GetBattle().IsMaster())
      dstPlayer->VizaField.AddVizaBuff(*viza, VizaBuffType::Silenced, GetBattle().GSM->GameTimestamp());
    PlaySound("BossAttackSilence");
    Finish();
  }
};
const GamePools::Registration<SilencerAid> s_silencerAid("Support/SilencerAid");

}  // namespace
}  // namespace Viza
