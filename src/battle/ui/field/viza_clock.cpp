#include "battle/ui/field/viza_clock.h"

#include "engine/draw/painter.h"

namespace Viza {

REGISTER_COMPONENT(VizaClock);

void VizaClock::Draw(Painter& painter) {
  static const Sprite rim("board/clock");
  const Vec2 room = rim.Size();
  const Box box{-room.x / 2, -room.y / 2, room.x, room.y};
  painter.DrawRadial(rim, box, kInk.WithAlpha(0.55f), 1, true);
  painter.DrawRadial(rim, box, colour, share, true);
}

}  // namespace Viza
