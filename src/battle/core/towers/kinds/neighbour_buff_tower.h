#pragma once
#include "battle/core/towers/normal_tower_base.h"

namespace Viza {

/// A die that never shoots, but gives a buff to the neighbouring slots.
class NeighbourBuffTower : public NormalTowerBase {
 protected:
  TowerStats Stats() const override { return {0, 0, 0, 0, 0, 0}; }
  AdditionalStat AdditionalAlpha() const override { return MakeStat(m_statType, Rate(), Unit::Percent); }
  VizaLook Look() const override { return {.shownNumber = ToWholePercent(m_buffFraction)}; }
  void Logic() override {}
  void ApplyStaticBuff() override;

  NeighbourBuffTower(SlotBuffType type, AdditionalType statType) : m_type(type), m_statType(statType) {}
  virtual UpgradeValue<float> Rate() const = 0;
  float Pips() const { return static_cast<float>(std::max(1, dotCount)); }

 private:
  const SlotBuffType m_type;
  const AdditionalType m_statType;
  float m_buffFraction = 0;
};

}  // namespace Viza
