#include "battle/core/battle.h"
#include "battle/core/towers/kinds/installing_tower.h"
#include "rules/towers/viza_type.h"

namespace Viza {
namespace {

/// Shoots, and regularly places a block that stops the monsters.
class Block : public InstallingTower {
  TowerStats Stats() const override { return {1, 0, 0, tdFactor.bd, tdFactor.cld, tdFactor.pud}; }
  AdditionalStat AdditionalAlpha() const override {
    return MakeStat(AdditionalType::BlockDuration, BlockDuration(), Unit::Seconds);
  }
  AdditionalStat AdditionalBeta() const override {
    return MakeStat(AdditionalType::BlockInstallationInterval, BlockInstallationInterval(), Unit::Seconds);
  }
  UpgradeValue<float> BlockDuration() const { return {tdFactor.bbd, tdFactor.clbd, tdFactor.pubd}; }
  UpgradeValue<float> BlockInstallationInterval() const {
    return {tdFactor.bbi, tdFactor.clbi, tdFactor.pubi};
  }
  int IntervalTicks() const {
    return std::max(1, GetBattle().SecondsToTicks(ValueOf(BlockInstallationInterval(), GetTowerPowerUp())));
  }

  /// Calculates the time of the last block from the die's age. So the interval doesn't restart when the die
  /// is moved or a client rejoins the battle.
  void OnInit() override { lastInstallationTick = ownTick - ownTick % IntervalTicks(); }

  void LogicSelf() override {
    NormalTowerBase::LogicSelf();
    if (ownTick < lastInstallationTick + IntervalTicks()) return;
    lastInstallationTick = ownTick;
    if (!CanInstall() || IsSilenced()) return;
    const float seconds = ValueOf(BlockDuration(), GetTowerPowerUp());
    Install(InstallationType::Block, PickPathFraction(),
            {GetBattle().GSM->GameTimestamp() + static_cast<int>(seconds * 1000)});
  }

  const ConstantsBlockFactor& tdFactor = Tuning().towers.block;
  int lastInstallationTick = 0;
};
const TowerFactory::Registration<Block> s_block{VizaType::Block};

}  // namespace
}  // namespace Viza
