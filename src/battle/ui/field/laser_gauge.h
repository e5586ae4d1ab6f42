#pragma once
#include "engine/draw/sorted_graphic.h"

namespace Viza {

/// A row of lamps along the edge of a die. It shows a number of the die, such as how far a laser is charged.
class LaserGauge : public SortedGraphic {
 public:
  void SetGauge(int level, int lamps) {
    m_lit = level >= 0 ? level : 1 - level;
    m_lamps = lamps;
  }
  void Draw(Painter& painter) override;

 private:
  int m_lit = 0, m_lamps = 1;
  COMPONENT(LaserGauge, SortedGraphic)
};

}  // namespace Viza
