#pragma once

namespace Viza {

class MainScene;

/// What begins anew each day in UTC: quests, missions and the group of the daily league.
namespace DailyContents {

/// Brings them up to date. A lobby that stays open over midnight then begins anew.
void PublishAndSchedule(MainScene& scene);

}  // namespace DailyContents
}  // namespace Viza
