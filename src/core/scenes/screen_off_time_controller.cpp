/*
 * Saves the screen's sleep timeout and switches sleep off when a scene is created, then puts the
 * saved value back when a scene is destroyed.
 */
#include "core/scenes/screen_off_time_controller.h"

#include <optional>

#include "engine/device/screen.h"
#include "engine/world.h"

namespace Viza {

static PerWorld<std::optional<int>> s_originalScreenSleepTimeout;

void ScreenOffTimeController::OnSceneCreated(SceneType) {
  s_originalScreenSleepTimeout = ScreenSleepTimeout();
  SetScreenSleepTimeout(kNeverSleeps);
}
void ScreenOffTimeController::OnSceneDestroyed(SceneType) {
  if (s_originalScreenSleepTimeout.Get()) SetScreenSleepTimeout(**s_originalScreenSleepTimeout);
}

}  // namespace Viza
