#include "engine/draw/snapshot.h"

#include "engine/draw/camera.h"
#include "engine/draw/drawing.h"
#include "engine/draw/painter.h"
#include "engine/draw/software_render_target.h"

namespace Engine {

Bitmap DrawSnapshot() {
  const Vec2 size = ScreenSize();
  SoftwareRenderTarget target({static_cast<int>(size.x), static_cast<int>(size.y)});
  Painter painter(target);
  painter.BeginFrame(kBackgroundColour);
  DrawWorld(painter);
  return target.GetBitmap();
}

}  // namespace Engine
