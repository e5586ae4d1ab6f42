#include "core/components/conditional_aspect.h"

namespace Viza {

REGISTER_COMPONENT(ConditionalAspect);

void ConditionalAspect::UpdateAspectMode() {
  const Vec2 size = rect->GetOrAddRect().sizeDelta;
  const float aspect = size.y == 0 ? 1 : size.x / size.y;
  aspectRatioFitter->aspectMode = aspect < ratio ? aspectModeBelowRatio : aspectModeAboveRatio;
}

}  // namespace Viza
