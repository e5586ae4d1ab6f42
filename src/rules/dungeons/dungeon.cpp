/*
 * Finds the dated dungeon that is open at the current UTC time, and derives the key under which a
 * dungeon's leaderboard and prize are stored.
 */
#include "rules/dungeons/dungeon.h"

#include <algorithm>

#include "rules/time_helper.h"

namespace Viza {

namespace {

template <class Record>
const Record* FindOngoing(const std::vector<Record>& dungeons) {
  // If periods overlap, the first in list order wins. The result points into the list.
  const auto found = std::ranges::find_if(dungeons, [](const Record& dungeon) {
    return TimeHelper::OngoingUtcNow(TimeHelper::ToDateTimeIso8601Format(dungeon.startDate),
                                     TimeHelper::ToDateTimeIso8601Format(dungeon.endDate));
  });
  return found == dungeons.end() ? nullptr : &*found;
}

}  // namespace

std::string StartDateKey(const Dungeon_WeeklyDungeon& dungeon) {
  constexpr std::size_t kLengthToMinutes = std::string_view("2026-01-05T15:00").size();
  // "2026-01-05T00:00Z" is cut at 10 characters, "2026-01-05T15:00Z" at 16.
  return dungeon.startDate.substr(0, std::min(dungeon.startDate.find("T00:00"), kLengthToMinutes));
}

const Dungeon_WeeklyDungeon* Dungeon::GetOngoingWeekly() const { return FindOngoing(weeklyDungeons); }
const Dungeon_ClanDungeon* Dungeon::GetOngoingClan() const { return FindOngoing(clanDungeons); }

}  // namespace Viza
