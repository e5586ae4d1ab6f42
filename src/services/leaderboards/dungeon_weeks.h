#pragma once
#include <string>
#include <vector>

#include "rules/dungeons/dungeon_helper.h"
#include "services/leaderboards/weekly_dungeons.h"

namespace Viza {

/// The week of a dungeon, as the tables name it: by the dungeon's id. Earlier versions have named it by its
/// first day.
const std::string& WeekOf(Database& database, const Dungeon_WeeklyDungeon& dungeon);

/// The week that has begun on a day; of two the later.
template <class Record>
std::string FindWeek(Database& database, const std::vector<Record>& dungeons, const std::string& firstDay) {
  std::string week;
  for (const Record& each : dungeons)
    if (FirstDay(each) == firstDay && !DungeonHelper::IsPreparingWeeklyDungeon(&each))
      week = WeekOf(database, each);
  return week;
}

}  // namespace Viza
