#include "battle/core/battle.h"
#include "battle/towers/normal_tower_base.h"

namespace Viza {
namespace {

/// Never shoots: it carries the monsters on the opponent's path along.
class Flood : public NormalTowerBase {
  TowerStats Stats() const override { return {}; }
  AdditionalStat AdditionalAlpha() const override {
    return Shown(AdditionalType::PvPMoveSpeedIncreaseRate, PvPSpeedIncreaseRate(), Unit::Percent);
  }
  AdditionalStat AdditionalBeta() const override {
    return Shown(AdditionalType::MaxMoveSpeedIncreaseRate, Growing{Tuning().general.mmsir}, Unit::Percent);
  }
  Growing<float> PvPSpeedIncreaseRate() const { return {tdFactor.bsir, tdFactor.clsir, tdFactor.pusir}; }

  void Logic() override {}
  void ApplyStaticBuff() override {
    if (!IsCreatedAndReady() || GetBattle().IsCoopLike()) return;
    float& speedUp = player->other->StaticDebuffSpeedUp;
    const float more = ValueOf(PvPSpeedIncreaseRate(), GetTowerPowerUp()) * static_cast<float>(dotCount);
    speedUp = std::min(Tuning().general.mmsir, more + speedUp);
  }

  const ConstantsFloodFactor& tdFactor = Tuning().towers.flood;
};
const TowerKind::Entry<Flood> s_flood{VizaType::Flood, Target::None};

}  // namespace
}  // namespace Viza
