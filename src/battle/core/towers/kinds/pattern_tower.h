#pragma once
#include "battle/core/battle.h"
#include "battle/core/towers/normal_tower_base.h"
#include "battle/core/tuning.h"
#include "rules/constants/board.h"

namespace Viza {

/// A die whose speed and damage depend on the other dice of its kind on the board. `BalanceValues` is the
/// type of its balance values.
template <class BalanceValues>
class PatternTower : public NormalTowerBase {
 protected:
  explicit PatternTower(const BalanceValues& factor) : tdFactor(factor) {}
  TowerStats Stats() const override { return {1, 0, 0, tdFactor.bd, tdFactor.cld, tdFactor.pud}; }
  AdditionalStat AdditionalBeta() const override {
    return MakeStat(AdditionalType::AttackSpeedIncrease, SpeedUpRate(), Unit::Percent);
  }

  UpgradeValue<float> SpeedUpRate() const { return {tdFactor.bsur, tdFactor.clsur, tdFactor.pusur}; }
  UpgradeValue<float> DamageIncreaseRate() const { return {tdFactor.bdar, tdFactor.cldar, tdFactor.pudar}; }
  float GetSpeedUpRate(int powerUp) const { return ValueOf(SpeedUpRate(), powerUp); }
  float GetDamageIncreaseRate(int powerUp) const { return ValueOf(DamageIncreaseRate(), powerUp); }

  /// Returns the die on a slot if it has the same kind and is ready. Otherwise returns null, also for
  /// positions outside the board.
  const NormalTowerBase* FindSameTypeAt(int row, int column) const {
    const NormalTowerBase* viza = player->VizaField.GetNormalTowerFromSlot({row, column});
    return viza && viza->vizaType == vizaType && viza->IsCreatedAndReady() ? viza : nullptr;
  }

  const NormalTowerBase* FindSameTypeAt(FieldPosition at) const { return FindSameTypeAt(at.x, at.y); }
  /// The slots on its right and below it, as seen on the screen, where the far side's board is rotated or
  /// mirrored.
  FieldPosition RightNeighbour() const {
    return {fieldPosition.x, fieldPosition.y + static_cast<int>(player->layout.axisSigns.x)};
  }
  FieldPosition LowerNeighbour() const {
    return {fieldPosition.x + static_cast<int>(player->layout.axisSigns.y), fieldPosition.y};
  }

  /// Returns how many other dice of its kind are connected to it, directly or through others. `areConnected`
  /// decides whether two neighbours are connected.
  template <class AreConnected>
  int CountConnected(const AreConnected& areConnected) const {
    boost::container::static_vector<const NormalTowerBase*,
                                    Constants::vizaFieldRow * Constants::vizaFieldColumn>
        group{this};
    unsigned seen = 1u << IndexOf(fieldPosition);
    for (std::size_t i = 0; i < group.size(); ++i)
      for (const FieldPosition at : group[i]->fieldPosition.GetNSEW()) {
        const NormalTowerBase* next = seen >> IndexOf(at) & 1 ? nullptr : FindSameTypeAt(at);
        if (!next || !areConnected(*group[i], *next)) continue;
        seen |= 1u << IndexOf(at);
        group.push_back(next);
      }
    return static_cast<int>(group.size()) - 1;
  }

  const BalanceValues& tdFactor;

 private:
  static int IndexOf(FieldPosition at) { return at.x * Constants::vizaFieldColumn + at.y; }
};

}  // namespace Viza
