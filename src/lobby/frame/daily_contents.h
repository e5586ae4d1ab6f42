#pragma once

namespace Viza {

class MainScene;

/// What begins anew each day in UTC: quests, missions and the group of the daily league.
namespace DailyContents {

/// Brings quests and missions up to date, and does so again at the beginning of each day.
void PublishAndSchedule(MainScene& scene);
/// Finds the player a group once the last one has ended.
void CheckBattleArena(MainScene& scene);

}  // namespace DailyContents
}  // namespace Viza
