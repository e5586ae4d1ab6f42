#include "engine/draw/line_renderer.h"

#include "engine/clock.h"
#include "engine/draw/painter.h"
#include "engine/world.h"

namespace Engine {

REGISTER_COMPONENT(LineRenderer);

/// Returns a pseudo-random number from -1 to 1. It depends only on `number`, so that lightning changes its
/// shape 20 times per second instead of in every frame.
static float PseudoRandom(std::uint32_t number) {
  number = (number ^ 61) ^ (number >> 16);
  number *= 9;
  number = (number ^ (number >> 4)) * 0x27D4EB2D;
  return static_cast<float>((number ^ (number >> 15)) & 1023) / 512 - 1;
}

void LineRenderer::Draw(Painter& painter) {
  if (points.size() < 2) return;
  static thread_local std::vector<Vec2> path;
  path.assign(1, points[0]);
  const auto now = static_cast<std::uint32_t>(World::Current().GetClock().GameTime() * 20);
  for (std::size_t i = 1; i < points.size(); ++i) {
    const Vec2 from = points[i - 1], stretch = points[i] - from;
    const float length = stretch.Length();
    const int steps = jaggedness > 0 ? static_cast<int>(length / (jaggedness * 2)) : 0;
    for (int step = 1; step < steps; ++step) {
      const float fraction = static_cast<float>(step) / static_cast<float>(steps);
      const auto number = now * 7919 + static_cast<std::uint32_t>(i) * 131 + static_cast<std::uint32_t>(step);
      path.push_back(from + stretch * fraction +
                     Vec2{-stretch.y, stretch.x} * (jaggedness * PseudoRandom(number) / length));
    }
    path.push_back(points[i]);
  }
  painter.DrawLine(path, width * 3, colour.WithAlpha(colour.a * 0.35f));
  painter.DrawLine(path, width * 1.6f, colour.WithAlpha(colour.a * 0.7f));
  painter.DrawLine(path, width * 0.7f, kWhite.WithAlpha(colour.a));
}

}  // namespace Engine
