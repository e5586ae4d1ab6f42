#include "core/components/fitting_in_parent_canvas.h"

#include "core/objects/engine_extensions.h"
#include "engine/draw/canvas.h"

namespace Viza {

REGISTER_COMPONENT(FittingInParentCanvas);

void FittingInParentCanvas::OnLateFrame() {
  const Canvas* canvas = Object().GetHereOrAbove<Canvas>();
  while (canvas && !canvas->IsOutermost()) canvas = canvas->Object().Parent()->GetHereOrAbove<Canvas>();
  if (!canvas) return;
  const float width = canvas->Object().Size().x + 2 * extraWidth;
  if (EngineExtensions::Differ(Object().Size().x, width)) Object().SetSize({width, Object().Size().y});
}

}  // namespace Viza
