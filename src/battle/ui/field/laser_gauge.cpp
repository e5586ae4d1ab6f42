#include "battle/ui/field/laser_gauge.h"

#include "engine/draw/painter.h"
#include "engine/draw/sprite.h"

namespace Viza {

REGISTER_COMPONENT(LaserGauge);

void LaserGauge::Draw(Painter& painter) {
  constexpr float kLength = 92, kHeight = 9, kGap = 3;
  const float step = kLength / static_cast<float>(m_lampCount);
  painter.DrawPicture({}, {-kLength / 2 - kGap, -kHeight / 2 - kGap, kLength + kGap, kHeight + 2 * kGap},
                      kDarkViolet);
  for (int lamp = 0; lamp < m_lampCount; ++lamp) {
    const Colour light =
        lamp < m_litLampCount ? Colour::FromBytes(0xFF, 0xF3, 0x9A) : Colour::FromBytes(0x5A, 0x4C, 0x80);
    painter.DrawPicture({},
                        {static_cast<float>(lamp) * step - kLength / 2, -kHeight / 2, step - kGap, kHeight},
                        light * colour);
  }
}

}  // namespace Viza
