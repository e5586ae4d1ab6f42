#include "engine/draw/snapshot.h"

#include "engine/draw/camera.h"
#include "engine/draw/drawing.h"
#include "engine/draw/painter.h"
#include "engine/draw/software_render_target.h"

namespace Engine {

Bitmap TakeSnapshot() {
  const Vec2 size = ScreenSize();
  SoftwareRenderTarget sheet({static_cast<int>(size.x), static_cast<int>(size.y)});
  Painter painter(sheet);
  painter.BeginFrame(kBackgroundColour);
  DrawWorld(painter);
  return sheet.Pixels();
}

}  // namespace Engine
