#include "core/scenes/screen_off_time_controller.h"

#include <optional>

#include "engine/device/screen.h"
#include "engine/world.h"

namespace Viza {

static PerWorld<std::optional<int>> s_baseScreenSleepTimeout;

void ScreenOffTimeController::OnSceneCreated(SceneType) {
  s_baseScreenSleepTimeout = ScreenSleepTimeout();
  SetScreenSleepTimeout(kNeverSleeps);
}
void ScreenOffTimeController::OnSceneDestroyed(SceneType) {
  if (s_baseScreenSleepTimeout.Get()) SetScreenSleepTimeout(**s_baseScreenSleepTimeout);
}

}  // namespace Viza
