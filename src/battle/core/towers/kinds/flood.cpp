#include "battle/core/battle.h"
#include "battle/core/towers/normal_tower_base.h"
#include "rules/towers/viza_type.h"

namespace Viza {
namespace {

/// Never shoots, but speeds up the monsters on the opponent's path.
class Flood : public NormalTowerBase {
  TowerStats Stats() const override { return {}; }
  AdditionalStat AdditionalAlpha() const override {
    return MakeStat(AdditionalType::PvPMoveSpeedIncreaseRate, PvPSpeedIncreaseRatePerPip(), Unit::Percent);
  }
  AdditionalStat AdditionalBeta() const override {
    return MakeStat(AdditionalType::MaxMoveSpeedIncreaseRate, UpgradeValue{m_maxSpeedIncrease},
                    Unit::Percent);
  }
  VizaLook Look() const override { return {.shownNumber = ToWholePercent(SpeedIncreaseRate())}; }
  UpgradeValue<float> PvPSpeedIncreaseRatePerPip() const {
    return {tdFactor.bsir, tdFactor.clsir, tdFactor.pusir};
  }

  /// Returns the rate for all pips together. 0 in co-op and dungeons, where the other player is a partner.
  float SpeedIncreaseRate() const {
    if (!IsCreatedAndReady() || GetBattle().IsCoopLike()) return 0;
    return std::min(m_maxSpeedIncrease,
                    ValueOf(PvPSpeedIncreaseRatePerPip(), GetTowerPowerUp()) * static_cast<float>(dotCount));
  }

  void Logic() override {}
  void ApplyStaticBuff() override {
    float& speedUp = player->other->StaticDebuffSpeedUp;
    speedUp = std::min(m_maxSpeedIncrease, SpeedIncreaseRate() + speedUp);
  }

  const ConstantsFloodFactor& tdFactor = Tuning().towers.flood;
  const float& m_maxSpeedIncrease = Tuning().general.mmsir;
};
const TowerFactory::Registration<Flood> s_flood{VizaType::Flood};

}  // namespace
}  // namespace Viza
