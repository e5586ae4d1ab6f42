#pragma once

namespace Viza {

class MainScene;

/// Data that changes at midnight UTC, such as quests and missions.
namespace DailyContents {

/// Requests the data that is missing or out of date, and schedules the lobby's next update for midnight UTC.
void PublishAndSchedule(MainScene& scene);
/// Called in each frame. Restarts the session when the clock has been set back by more than an hour and the
/// lobby is idle, because some data may then have dates in the future.
void WatchCalendar(const MainScene& scene);

}  // namespace DailyContents
}  // namespace Viza
