#pragma once

namespace Viza {

class MainScene;

/// Data that changes at midnight UTC, such as quests and missions.
namespace DailyContents {

/// Requests the data that has changed, and schedules the lobby's next update for the following midnight.
void PublishAndSchedule(MainScene& scene);
/// Called in each frame. If the clock is set back by more than an hour, the session restarts as soon as the
/// lobby is idle. Otherwise data that was dated while the clock was ahead would count as up to date until
/// that time comes again.
void WatchCalendar(const MainScene& scene);

}  // namespace DailyContents
}  // namespace Viza
