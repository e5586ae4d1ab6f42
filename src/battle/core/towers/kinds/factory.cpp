#include "battle/core/battle.h"
#include "battle/core/towers/normal_tower_base.h"
#include "rules/towers/viza_type.h"

namespace Viza {
namespace {

/// Produces summon points instead of shooting.
class Factory : public NormalTowerBase {
  static constexpr UpgradeValue<int> kSPGenerationPerPip{5, 0, 5};  // per pip
  static constexpr UpgradeValue<float> kSPCoolTime{7.5f, -0.3f, -0.2f};

  TowerStats Stats() const override { return {}; }
  AdditionalStat AdditionalAlpha() const override {
    return MakeStat(AdditionalType::SPGenerated, kSPGenerationPerPip, Unit::Integer);
  }
  AdditionalStat AdditionalBeta() const override {
    return MakeStat(AdditionalType::Cooldown, kSPCoolTime, Unit::Seconds);
  }

  void OnInit() override { ReduceTickToPeriod(GetBattle().SecondsToTicks(ValueOf(kSPCoolTime, 1))); }
  void Logic() override {
    if (!GetBattle().GSM->IsVizaActiveState()) return;
    const int powerUp = GetTowerPowerUp();
    if (ownTick < lastSPGeneratedTick + GetBattle().SecondsToTicks(ValueOf(kSPCoolTime, powerUp))) return;
    lastSPGeneratedTick = ownTick;
    const int points = ValueOf(kSPGenerationPerPip, powerUp) * dotCount;
    player->AddSPMine(points);
    ShowSoulUpEffect(points, centre);
  }

  int lastSPGeneratedTick = 0;
};
const TowerFactory::Registration<Factory> s_factory{VizaType::Factory};

}  // namespace
}  // namespace Viza
