#pragma once

namespace Viza {

class MainScene;

/// Contents that change each day at midnight UTC: quests, missions and the group of the daily league.
namespace DailyContents {

/// Updates these contents, and schedules the update of the lobby for the next midnight.
void PublishAndSchedule(MainScene& scene);
/// Called in each frame. If the clock is set back by more than an hour, the session restarts as soon as the
/// player is idle. Otherwise data that was dated while the clock was ahead would count as up to date until
/// that time comes again.
void WatchCalendar(const MainScene& scene);

}  // namespace DailyContents
}  // namespace Viza
