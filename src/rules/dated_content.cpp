#include "rules/dated_content.h"

#include <algorithm>
#include <cstdint>

#include "engine/format.h"
#include "rules/dungeons/dungeon_helper.h"
#include "rules/time_helper.h"

namespace Viza {

namespace {

using DungeonHelper::kClaimPeriodSeconds;

std::int64_t ToSeconds(const std::string& date) {
  return TimeHelper::ToTimestamp(TimeHelper::ToDateTimeIso8601Format(date));
}

std::string ToDateText(std::int64_t timestamp) {
  const std::chrono::sys_seconds time{std::chrono::seconds(timestamp)};
  const auto day = std::chrono::floor<std::chrono::days>(time);
  const std::chrono::year_month_day date(day);
  return Format("{0}-{1:00}-{2:00}T{3}Z", static_cast<int>(date.year()), static_cast<unsigned>(date.month()),
                static_cast<unsigned>(date.day()), time - day);
}

std::int64_t GetStart(const Season& season) { return season.startTimestamp; }
std::int64_t GetEnd(const Season& season) { return TimeHelper::ToTimestamp(season.EndDate()); }
std::int64_t GetStart(const Dungeon_WeeklyDungeon& dungeon) { return ToSeconds(dungeon.startDate); }
std::int64_t GetEnd(const Dungeon_WeeklyDungeon& dungeon) { return ToSeconds(dungeon.endDate); }

/// Whether `now` is before the start of the first record, which means that the clock is wrong. The callers
/// then use the content files and delete no record.
template <class Record>
bool IsClockBehind(const std::vector<Record>& begun, int now) {
  return !begun.empty() && now < GetStart(begun.front());
}

/// Removes records that begin after `now`, and returns whether there were any. Such records can have been
/// saved while the clock was ahead.
template <class Record>
bool RemoveFutureRecords(std::vector<Record>& records, int now) {
  return std::erase_if(records, [=](const Record& each) { return GetStart(each) > now; }) > 0;
}

// ---- Helpers for seasons

/// If the season is over, moves it to the repetition that runs now.
void RepeatUntilNow(Season& season, int now) {
  const std::int64_t length = GetEnd(season) - GetStart(season);
  if (length <= 0 || now < season.startTimestamp) return;
  const auto rounds = static_cast<int>((now - season.startTimestamp) / length);
  season.number += rounds;
  season.displayNumber += rounds;
  season.startTimestamp += static_cast<int>(rounds * length);
}

Season WithNumberAndStartOf(const Season& place, Season season) {
  season.number = place.number;
  season.displayNumber = place.displayNumber;
  season.startTimestamp = place.startTimestamp;
  return season;
}

/// Returns when the running season ends. If `written` begins in the future, returns its start. Otherwise
/// returns the season's regular end, or the announced end if one of the two has passed.
int GetRunningSeasonEnd(const Season& running, const Season& written, int announced, int now) {
  if (written.startTimestamp > now) return written.startTimestamp;
  const auto end = static_cast<int>(GetEnd(running));
  if (announced <= running.startTimestamp) return end;  // no end has been announced yet
  return now < announced && now < end ? end : announced;
}

// ---- Helpers for dungeons

/// The part of the id before its number.
std::string_view PrefixOf(std::string_view id) { return id.substr(0, id.find_last_not_of("0123456789") + 1); }
int NumberOf(const Dungeon_WeeklyDungeon& dungeon) {
  return DungeonHelper::GetNumber(dungeon.id, PrefixOf(dungeon.id));
}

/// Changes the number in the id. The waves stay those of the original id.
void SetNumber(Dungeon_WeeklyDungeon& dungeon, int number) {
  if (dungeon.waves.empty()) dungeon.waves = dungeon.id;
  dungeon.id = DungeonHelper::MakeId(PrefixOf(dungeon.id), number);
}

/// Moves each old dungeon to the end of the list, with a new number and new dates. A dungeon is old if its
/// rewards can't be claimed any more, or if all dungeons are over.
template <class Record>
void RepeatUntilNow(std::vector<Record>& dungeons, int now) {
  const int count = static_cast<int>(dungeons.size());
  while (!dungeons.empty() &&
         now >= std::min(GetEnd(dungeons.front()) + kClaimPeriodSeconds, GetEnd(dungeons.back()))) {
    const std::int64_t begin = GetEnd(dungeons.back());
    Record again = dungeons.front();
    SetNumber(again, NumberOf(again) + count);
    again.endDate = ToDateText(begin + GetEnd(again) - GetStart(again));
    again.startDate = ToDateText(begin);
    dungeons.erase(dungeons.begin());
    dungeons.push_back(std::move(again));
  }
}

/// Combines the dungeons in `begun` with those from the content file, and stores the result in `dungeons`.
/// Each dungeon lasts until the next one begins. Also updates `begun` and `prizes`.
template <class Record>
void UpdateDungeons(std::vector<Record>& dungeons, std::vector<Record>& begun,
                    OrderedMap<std::string, std::string>& prizes, int now) {
  RepeatUntilNow(dungeons, now);
  if (IsClockBehind(begun, now)) return;
  RemoveFutureRecords(begun, now);
  std::vector<Record> line = begun;
  for (Record& written : dungeons) {
    if (!line.empty()) {
      Record& last = line.back();
      if (GetStart(written) <= now && GetStart(written) < GetEnd(last)) {
        // The last dungeon keeps its content, and only takes over the written end date.
        if (now < GetEnd(written)) last.endDate = written.endDate;
        continue;
      }
      last.endDate = written.startDate;
      if (NumberOf(written) <= NumberOf(last)) SetNumber(written, NumberOf(last) + 1);
    }
    line.push_back(std::move(written));
  }
  const auto isOver = [=](const Record& each) { return now >= GetEnd(each) + kClaimPeriodSeconds; };
  begun = line;
  RemoveFutureRecords(begun, now);
  // Keep the last one, because the next number depends on it.
  while (begun.size() > 1 && isOver(begun.front())) begun.erase(begun.begin());
  for (const Record& each : begun) prizes[StartDateKey(each)] = each.rewardId;
  std::erase_if(line, isOver);
  dungeons = std::move(line);
}

}  // namespace

void DatedContent::Update(Season& season, BegunContent& content, int now) {
  std::vector<Season>& begun = content.seasons;
  if (IsClockBehind(begun, now)) return RepeatUntilNow(season, now);
  if (RemoveFutureRecords(begun, now)) content.nextSeason = 0;  // it was the end of a removed season
  if (!begun.empty()) {
    Season& last = begun.back();
    if (last.tiers.empty()) last = WithNumberAndStartOf(last, season);
    content.nextSeason = GetRunningSeasonEnd(last, season, content.nextSeason, now);
    if (now < content.nextSeason) {
      season = last;
      season.endCooltimeSeconds += content.nextSeason - static_cast<int>(GetEnd(last));
      return;
    }
    season.startTimestamp = content.nextSeason;
  }
  RepeatUntilNow(season, now);
  // Continues from the previous season's number, which players know, even if the content file has another
  // number.
  if (!begun.empty()) {
    season.number = begun.back().number + 1;
    season.displayNumber = begun.back().displayNumber + 1;
  }
  if (season.startTimestamp <= now) begun.push_back(season);
}

void DatedContent::Update(Dungeon& dungeon, BegunContent& content, int now) {
  Viza::UpdateDungeons(dungeon.weeklyDungeons, content.weeklyDungeons, content.weeklyPrizes, now);
  Viza::UpdateDungeons(dungeon.clanDungeons, content.clanDungeons, content.clanPrizes, now);
}

}  // namespace Viza
