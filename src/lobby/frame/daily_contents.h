#pragma once

namespace Viza {

class MainScene;

/// What begins anew each day in UTC: quests, missions and the group of the daily league.
namespace DailyContents {

/// Brings them up to date. A lobby that stays open over midnight then begins anew.
void PublishAndSchedule(MainScene& scene);
/// In each frame. When the calendar ran ahead while a lobby was open, and was set right, all that was dated
/// meanwhile would count as new until that day comes: then the game begins anew, as soon as it disturbs
/// nobody.
void WatchCalendar(const MainScene& scene);

}  // namespace DailyContents
}  // namespace Viza
