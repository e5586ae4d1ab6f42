#pragma once
#include "engine/draw/sorted_graphic.h"

namespace Viza {

/// Light that runs once around a die while it ripens, tick by tick. When it has come round, something
/// happens.
class VizaClock : public SortedGraphic {
 public:
  /// How far it has come, in degrees. It stays where it is between two ticks.
  void UpdateTimer(float share, int step);
  void OnFrame() override;
  void Draw(Painter& painter) override;

 private:
  int timerAngle = 0, m_step = 0;
  float m_flash = 0;  // of the latest tick
  COMPONENT(VizaClock, SortedGraphic)
};

}  // namespace Viza
