#pragma once
#include <chrono>
#include <string>

#include "engine/device/zoned_time.h"
#include "engine/ref.h"
#include "rules/constants/push.h"

namespace Viza {

/// Schedules the game's own reminders when a minimised window pauses the game, and cancels them when the game
/// continues.
class PushScheduler : public Referable {
 public:
  // No reminders between these hours, in local time.
  static constexpr int minSleepHour = 23, maxSleepHour = 9;

  PushScheduler();
  void OnPauseChanged(bool paused);

  /// The time from now until a reminder is due.
  static std::chrono::minutes DelayOf(const PushSchedule& schedule, const ZonedTime& now);
  /// Returns the delay, or a longer one if it would end in the quiet hours.
  static std::chrono::minutes SkipQuietHours(std::chrono::minutes delay, const ZonedTime& now);

 private:
  static void Schedule();
  void OnNotificationShown(const std::string& id);

  bool isPaused = false;
};

}  // namespace Viza
