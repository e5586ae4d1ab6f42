#pragma once
#include "battle/core/towers/normal_tower_base.h"

namespace Viza {

/// A die that never shoots, but gives a buff to the neighbouring slots.
class NeighbourBuffTower : public NormalTowerBase {
 protected:
  TowerStats Stats() const override { return {0, 0, 0, 0, 0, 0}; }
  AdditionalStat AdditionalAlpha() const override { return MakeStat(m_shownAs, Rate(), Unit::Percent); }
  VizaLook Look() const override { return {.number = WholePercent(m_rate)}; }
  void Logic() override {}
  void ApplyStaticBuff() override;

  NeighbourBuffTower(SlotBuffType type, AdditionalType shownAs) : m_type(type), m_shownAs(shownAs) {}
  virtual Growing<float> Rate() const = 0;
  float Pips() const { return static_cast<float>(std::max(1, dotCount)); }

 private:
  const SlotBuffType m_type;
  const AdditionalType m_shownAs;
  float m_rate = 0;
};

}  // namespace Viza
