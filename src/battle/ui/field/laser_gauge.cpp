#include "battle/ui/field/laser_gauge.h"

#include "engine/draw/painter.h"
#include "engine/draw/sprite.h"

namespace Viza {

REGISTER_COMPONENT(LaserGauge);

void LaserGauge::Draw(Painter& painter) {
  constexpr float kStep = 9, kSize = 7;
  for (int lamp = 0; lamp < MAX_LEVEL; ++lamp) {
    const float x = (static_cast<float>(lamp) - (MAX_LEVEL - 1) / 2.0f) * kStep;
    const Colour lamps = lamp < m_lit ? colour : Colour::Bytes(0x4A, 0x2A, 0x3A, 0x90);
    painter.DrawPicture({}, {x - kSize / 2, -kSize / 2, kSize, kSize}, lamps);
  }
}

}  // namespace Viza
