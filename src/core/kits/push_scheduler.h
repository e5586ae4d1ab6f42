#pragma once
#include <chrono>

#include "engine/device/zoned_time.h"
#include "engine/ref.h"
#include "rules/constants/push.h"

namespace Viza {

/// The game's own reminders on the desktop: planned when its window is minimised, and taken back when the
/// player returns.
class PushScheduler : public Referable {
 public:
  static constexpr int minSleepHour = 23, maxSleepHour = 9;  // in between, at the player's place, it is quiet

  PushScheduler();
  void OnPauseChanged(bool paused);

  /// How long it takes from now until a reminder is due.
  static std::chrono::minutes DelayOf(const PushSchedule& schedule, const ZonedTime& now);
  /// The same delay, or a longer one that ends after the quiet hours.
  static std::chrono::minutes AfterSleep(std::chrono::minutes delay, const ZonedTime& now);

 private:
  static void Schedule();
  void OnNotificationReceived(int id);

  bool isPaused = false;
};

}  // namespace Viza
