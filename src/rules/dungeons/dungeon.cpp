#include "rules/dungeons/dungeon.h"

#include <algorithm>

#include "rules/time_helper.h"

namespace Viza {

namespace {

template <class Record>
const Record* FindOngoing(const std::vector<Record>& dungeons) {
  const auto found = std::ranges::find_if(dungeons, [](const Record& dungeon) {
    return TimeHelper::OngoingUtcNow(TimeHelper::ToDateTimeIso8601Format(dungeon.startDate),
                                     TimeHelper::ToDateTimeIso8601Format(dungeon.endDate));
  });
  return found == dungeons.end() ? nullptr : &*found;
}

}  // namespace

const Dungeon_WeeklyDungeon* Dungeon::GetOngoingWeekly() const { return FindOngoing(weeklyDungeons); }
const Dungeon_ClanDungeon* Dungeon::GetOngoingClan() const { return FindOngoing(clanDungeons); }

}  // namespace Viza
