/*
 * Schedules reminders when the game pauses and cancels them when it continues. Each pause makes a
 * new plan from the player's data and the current time, and each delay passes through
 * SkipQuietHours before the push service gets it. The constructor cancels as well, which clears
 * reminders left from an earlier run.
 */
#include "core/platform/push_scheduler.h"

#include <algorithm>
#include <string_view>

#include "core/platform/player_facts.h"
#include "engine/format.h"
#include "engine/log.h"
#include "online/platform/push_service.h"
#include "rules/time_helper.h"
#include "texts/lobby.h"

namespace Viza {

using std::chrono::days;
using std::chrono::floor;
using std::chrono::hours;
using std::chrono::minutes;

PushScheduler::PushScheduler() {
  constexpr int kHighImportance = 4;
  PushService& push = PushService::Instance();
  push.notificationShown.Add(this, &PushScheduler::OnNotificationShown);
  push.RegisterChannel({"default", "Default Channel", "Generic notifications", kHighImportance});
  push.CancelScheduledNotifications();
  push.CancelShownNotifications();
}

void PushScheduler::OnPauseChanged(bool paused) {
  // Stops if the state hasn't changed, because a second pause in a row would schedule the
  // reminders twice.
  if (std::exchange(isPaused, paused) == paused) return;
  if (paused) return Schedule();
  PushService::Instance().CancelScheduledNotifications();
  PushService::Instance().CancelShownNotifications();
}

minutes PushScheduler::DelayOf(const PushSchedule& schedule, const ZonedTime& now) {
  const minutes target(schedule.addMinutes);
  // An additive period counts from now, so the clock and the time zone don't matter.
  if (schedule.periodType == PeriodType::Additive) return target;
  const auto clock = now.utc + (schedule.periodType == PeriodType::LocalTarget ? now.offset : minutes(0));
  // Negative if today's target has passed, in which case tomorrow's is used. With a target of 600
  // (10:00), 09:30 gives 30 + 1 = 31 minutes, and 11:00 gives -60 + 1440 + 1 = 1381. The extra
  // minute makes up for the seconds that the cast cuts off.
  const auto left = std::chrono::duration_cast<minutes>(target - (clock - floor<days>(clock)));
  return left + (left < minutes(0) ? days(1) : days(0)) + minutes(1);
}

minutes PushScheduler::SkipQuietHours(minutes delay, const ZonedTime& now) {
  const auto clock = now.utc + now.offset, due = clock + delay;
  const auto hour = floor<hours>(due - floor<days>(due)).count();
  // Hours 9 to 22 pass, so 23:00 is already quiet and 09:00 no longer is.
  if (hour >= maxSleepHour && hour < minSleepHour) return delay;
  // Postpones the reminder by the length of the quiet hours, so that the reminders of a night don't arrive
  // together.
  const auto today = floor<days>(clock);
  // At 20:00, a delay of 300 minutes ends at 01:00, two hours after 23:00. The reminder moves to
  // two hours after 09:00 plus a minute, 11:01, which is a delay of 901 minutes.
  const auto awake =
      today + days(1) + hours(maxSleepHour) + (due - (today + hours(minSleepHour))) + minutes(1);
  return std::chrono::duration_cast<minutes>(awake - clock);
}

void PushScheduler::Schedule() {
  const PlayerFacts player = PlayerFacts::Now();
  // Without a record the data may be just the defaults, whose coopAdmission of 0 would schedule
  // the last reminder below.
  if (!player.hasPlayerRecord || !player.wantsReminders) return;
  const ZonedTime now = ZonedTime::Now();
  const auto plan = [&](std::string_view title, std::string_view text, minutes delay) {
    PushService::Instance().ScheduleNotification(std::string(title), std::string(text),
                                                 SkipQuietHours(delay, now));
  };
  for (const PushSchedule& schedule : Constants::pushSchedules)
    plan(Texts::genericNotficationTitle(), Texts::dailyShopUpdateLateNotificationBody(),
         DelayOf(schedule, now));
  if (player.hasClaimableMainQuest)
    plan(Texts::mainQuestPushTitle(), Texts::mainQuestPushDesc(),
         minutes(Constants::mainQuestPushPeriodMinutes));
  if (player.coopAdmission <= 0) {
    // A refresh time in the past counts as 0, which makes the reminder due in one minute before
    // quiet hours are considered.
    const Ticks left = std::max(Ticks(0), TimeHelper::LeftTicks(player.coopTicketsRefreshAt));
    plan(Texts::coopAdmissionPushTitle(), Texts::coopAdmissionPushDesc(),
         minutes(TimeHelper::CountWhole<minutes>(left) + 1));
  }
}

void PushScheduler::OnNotificationShown(const std::string& id) {
  Log(Format("[PushScheduler] received notification : {0}", id));
}

}  // namespace Viza
