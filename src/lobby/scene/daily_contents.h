#pragma once

namespace Viza {

class MainScene;

/// Data that changes at midnight UTC, such as quests and missions.
namespace DailyContents {

/// Requests data that is missing or out of date, and schedules the lobby's next update for midnight UTC.
void UpdateAndScheduleNext(MainScene& scene);
/// Called in each frame. If the device's clock was set back by more than an hour, restarts the session as
/// soon as the lobby is idle, because some data could now have dates in the future.
void RestartSessionIfClockSetBack(const MainScene& scene);

}  // namespace DailyContents
}  // namespace Viza
