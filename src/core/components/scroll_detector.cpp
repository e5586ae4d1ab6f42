#include "core/components/scroll_detector.h"

#include <cmath>
#include <utility>

namespace Viza {

REGISTER_COMPONENT(ScrollDetector);

void ScrollDetector::OnFrame() {
  if (!onScrollStopped || !srect || std::abs(srect->Velocity()) > threshold) return;
  std::exchange(onScrollStopped, nullptr)(srect->content->LocalPosition());
}

}  // namespace Viza
