#pragma once
#include <array>
#include <span>

#include "engine/draw/sorted_graphic.h"

namespace Viza {

/// The nine lights on the rim of a Circuit. Each blinks for itself, and all go faster in a larger group.
class VizaLights : public SortedGraphic {
 public:
  /// `starts`: how far each light was in its blinking when it began; none: they are off.
  void SetLightsActive(std::span<const float> starts);
  void SetLightsSpeed(float rate) { m_speed = rate; }
  void OnFrame() override;
  void Draw(Painter& painter) override;

 private:
  std::array<float, 9> m_lights{};  // how far each is in its blinking: 0 to 1
  float m_speed = 1;
  COMPONENT(VizaLights, SortedGraphic)
};

}  // namespace Viza
