#pragma once
#include "engine/draw/sorted_graphic.h"

namespace Viza {

/// A row of lamps along the edge of a die. The number of lit lamps shows, for example, how far a Laser is
/// charged, or how many Solos are on the board.
class LaserGauge : public SortedGraphic {
 public:
  void SetGauge(int level, int lamps) {
    m_litLampCount = level >= 0 ? level : 1 - level;
    m_lampCount = lamps;
  }
  void Draw(Painter& painter) override;

 private:
  int m_litLampCount = 0, m_lampCount = 1;
  COMPONENT(LaserGauge, SortedGraphic)
};

}  // namespace Viza
