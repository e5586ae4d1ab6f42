#include "battle/ui/field/viza_clock.h"

#include "engine/clock.h"
#include "engine/draw/painter.h"
#include "engine/world.h"

namespace Viza {

REGISTER_COMPONENT(VizaClock);

void VizaClock::UpdateTimer(float progress, int step) {
  const int angle = static_cast<int>(progress * 360) / step * step;
  if (std::exchange(timerAngle, angle) == angle) return;
  m_stepDegrees = step;
  m_flash = 1;
}

void VizaClock::OnFrame() {
  m_flash = std::max(0.0f, m_flash - World::Current().GetClock().DeltaTime() / 0.1f);
}

void VizaClock::Draw(Painter& painter) {
  static const Sprite rim("board/clock");
  const Vec2 spriteSize = rim.Size();
  const Box box{-spriteSize.x / 2, -spriteSize.y / 2, spriteSize.x, spriteSize.y};
  const auto draw = [&](Colour light, int degrees) {
    painter.DrawRadial(rim, box, light, static_cast<float>(degrees) / 360, true);
  };
  painter.DrawPicture(rim, box, kDarkViolet.WithAlpha(0.55f));
  if (m_flash > 0) draw(Mix(colour, kWhite, m_flash), timerAngle);
  draw(colour, m_flash > 0 ? std::max(0, timerAngle - m_stepDegrees) : timerAngle);
}

}  // namespace Viza
