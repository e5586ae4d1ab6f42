#pragma once
#include "engine/draw/sorted_graphic.h"

namespace Viza {

/// A row of ten lamps on a die that charges: they light up one by one, and go out while it fires.
class LaserGauge : public SortedGraphic {
 public:
  static constexpr int MAX_LEVEL = 10;
  void SetGauge(int level) { m_lit = level >= 0 ? level : 1 - level; }
  void Draw(Painter& painter) override;

 private:
  int m_lit = 0;
  COMPONENT(LaserGauge, SortedGraphic)
};

}  // namespace Viza
