#include "battle/core/battle.h"
#include "battle/core/towers/normal_tower_base.h"
#include "rules/towers/viza_type.h"

namespace Viza {
namespace {

/// Shoots, and slows all monsters on the path every few seconds.
class Blizzard : public NormalTowerBase {
  TowerStats Stats() const override { return {1, 0, 0, tdFactor.bd, tdFactor.cld, tdFactor.pud}; }
  AdditionalStat AdditionalAlpha() const override {
    return MakeStat(AdditionalType::SlowEffect, UpgradeValue{tdFactor.bse, tdFactor.clse, tdFactor.puse},
                    Unit::Percent);
  }
  AdditionalStat AdditionalBeta() const override {
    return {AdditionalType::SlowCooldown, ValueOf(EffectCoolTime(), GetVizaInfoPowerUp()), 0, 0,
            Unit::Seconds};
  }
  UpgradeValue<float> EffectCoolTime() const { return {tdFactor.bect, tdFactor.clect, tdFactor.puect}; }

  void OnInit() override { lastEffectTick = ownTick; }
  void LogicSelf() override {
    NormalTowerBase::LogicSelf();
    if (!GetBattle().GSM->IsTimeActiveState()) return;
    if (ownTick < lastEffectTick + GetBattle().SecondsToTicks(ValueOf(EffectCoolTime(), GetTowerPowerUp())))
      return;
    lastEffectTick = ownTick;
    ApplyEffect();
  }
  void ApplyEffect() {
    for (Monster* monster : player->MonsterManager.OrderedMonstersByDistance())
      if (monster->IsActive())
        monster->ApplyDebuff(*player, DebuffTrait::Blizzard,
                             {.dotCount = dotCount, .classLevel = classLevel, .fieldPosition = fieldPosition},
                             3, true);
  }

  int lastEffectTick = 0;
  const ConstantsBlizzardFactor& tdFactor = Tuning().towers.blizzard;
};
const TowerFactory::Registration<Blizzard> s_blizzard{VizaType::Blizzard};

}  // namespace
}  // namespace Viza
