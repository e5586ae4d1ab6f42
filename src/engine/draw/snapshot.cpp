#include "engine/draw/snapshot.h"

#include "engine/draw/camera.h"
#include "engine/draw/drawing.h"
#include "engine/draw/painter.h"
#include "engine/draw/pixel_sheet.h"

namespace Engine {

Bitmap TakeSnapshot() {
  const Vec2 size = ScreenSize();
  PixelSheet sheet({static_cast<int>(size.x), static_cast<int>(size.y)});
  Painter painter(sheet);
  painter.BeginFrame(kNight);
  DrawWorld(painter);
  return sheet.Pixels();
}

}  // namespace Engine
