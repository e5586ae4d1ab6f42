#pragma once
#include "engine/draw/sorted_graphic.h"

namespace Viza {

/// A ring of light that fills up around a die in steps. It shows how soon the die will change.
class VizaClock : public SortedGraphic {
 public:
  /// `progress` goes from 0 to 1. `step` is the size of a step in degrees.
  void UpdateTimer(float progress, int step);
  void OnFrame() override;
  void Draw(Painter& painter) override;

 private:
  int timerAngle = 0, m_stepDegrees = 0;
  float m_flash = 0;  // whiteness of the latest step; fades from 1 to 0
  COMPONENT(VizaClock, SortedGraphic)
};

}  // namespace Viza
