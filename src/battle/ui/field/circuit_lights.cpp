#include "battle/ui/field/circuit_lights.h"

#include <cmath>
#include <numbers>

#include "engine/clock.h"
#include "engine/draw/painter.h"
#include "engine/scene_object.h"
#include "engine/world.h"

namespace Viza {

REGISTER_COMPONENT(CircuitLights);

static constexpr float kFullTurn = 2 * std::numbers::pi_v<float>;

void CircuitLights::SetLightsActive(std::span<const float> starts) {
  const bool isOn = !starts.empty();
  if (Object().IsSelfActive() == isOn) return;
  Object().SetActive(isOn);
  std::ranges::copy(starts.first(std::min(starts.size(), m_phases.size())), m_phases.begin());
}

void CircuitLights::OnFrame() {
  constexpr float kBlinkSeconds = 2;  // seconds per blink at normal speed
  for (float& light : m_phases)
    light = std::fmod(light + World::Current().GetClock().DeltaTime() * m_speed / kBlinkSeconds, 1.0f);
}

/// Returns the position of a light on a square with rounded corners. Light 0 is at the top, and the others
/// follow clockwise.
static Vec2 LightPosition(std::size_t light) {
  constexpr float kHalfWidth = 55, kExponent = 6;
  const float angle = kFullTurn * static_cast<float>(light) / 9;
  const Vec2 direction{std::sin(angle), std::cos(angle)};
  const float length =
      std::pow(std::abs(direction.x), kExponent) + std::pow(std::abs(direction.y), kExponent);
  return direction * (kHalfWidth / std::pow(length, 1 / kExponent));
}

void CircuitLights::Draw(Painter& painter) {
  static const auto positions = [] {
    std::array<Vec2, 9> made;
    for (std::size_t light = 0; light < made.size(); ++light) made[light] = LightPosition(light);
    return made;
  }();
  static const Sprite core("shot/core"), halo("shot/glow");
  for (std::size_t i = 0; i < positions.size(); ++i) {
    const float strength = std::max(0.0f, std::sin(kFullTurn * m_phases[i]));
    const auto draw = [&](const Sprite& sprite, float size, Colour light) {
      painter.DrawPicture(sprite, {positions[i].x - size / 2, positions[i].y - size / 2, size, size}, light);
    };
    draw(core, 13, Mix(kDarkViolet, colour, 0.35f + 0.65f * strength));
    if (strength == 0) continue;
    draw(halo, 44, kWhite.WithAlpha(strength));
    draw(core, 11, kWhite.WithAlpha(strength));
  }
}

}  // namespace Viza
