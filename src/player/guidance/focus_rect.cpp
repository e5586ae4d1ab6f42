#include "player/guidance/focus_rect.h"

#include "engine/draw/camera.h"

namespace Viza {

FocusRect GuidanceHelper::GetFocusRect(const SceneObject& target, Vec2 offset) {
  const Box box = target.LocalBox();
  const Vec2 centre = target.ToWorld() * box.Centre();
  return {Camera::Main().WorldToViewport(centre + offset), {box.width, box.height}};
}

}  // namespace Viza
