#pragma once
#include <array>
#include <span>

#include "engine/draw/sorted_graphic.h"

namespace Viza {

/// The nine lights on the rim of a Circuit die. Each blinks at its own time. The more Circuits are connected,
/// the faster they blink.
class CircuitLights : public SortedGraphic {
 public:
  /// Turns the lights on. `starts` contains the initial phase of each light, from 0 to 1. If it is empty,
  /// turns them off.
  void SetLightsActive(std::span<const float> starts);
  void SetLightsSpeed(float rate) { m_speed = rate; }
  void OnFrame() override;
  void Draw(Painter& painter) override;

 private:
  std::array<float, 9> m_phases{};  // phase of each light: 0 to 1
  float m_speed = 1;
  COMPONENT(CircuitLights, SortedGraphic)
};

}  // namespace Viza
