#include "rules/dated_content.h"

#include <algorithm>
#include <cstdint>

#include "engine/format.h"
#include "rules/dungeons/dungeon.h"
#include "rules/dungeons/dungeon_helper.h"
#include "rules/ranks/season.h"
#include "rules/time_helper.h"

namespace Viza {

namespace {

constexpr std::int64_t kClaimSeconds = 604800;

std::int64_t ToSeconds(const std::string& date) {
  return TimeHelper::ToTimestamp(TimeHelper::ToDateTimeIso8601Format(date));
}

std::string ToDate(std::int64_t timestamp) {
  const std::chrono::sys_seconds time{std::chrono::seconds(timestamp)};
  const auto day = std::chrono::floor<std::chrono::days>(time);
  const std::chrono::year_month_day date(day);
  return Format("{0}-{1:00}-{2:00}T{3}Z", static_cast<int>(date.year()), static_cast<unsigned>(date.month()),
                static_cast<unsigned>(date.day()), time - day);
}

// Weekly dungeons and those of the clans have prefixes of the same length.
using DungeonHelper::WEEKLY_PREFIX;

int NumberOf(std::string_view dungeonId) { return DungeonHelper::GetNumber(dungeonId, WEEKLY_PREFIX); }

std::string WithNumber(std::string_view dungeonId, std::int64_t number) {
  return Format("{0}{1:D3}", dungeonId.substr(0, WEEKLY_PREFIX.size()), number);
}

/// Moves entries that ran out behind the last one, as often as it takes.
template <class Record>
void RenewAll(std::vector<Record>& dungeons, int now) {
  if (dungeons.empty()) return;
  std::int64_t start = ToSeconds(dungeons.front().startDate);
  std::int64_t end = start;
  for (const Record& dungeon : dungeons) {
    start = std::min(start, ToSeconds(dungeon.startDate));
    end = std::max(end, ToSeconds(dungeon.endDate));
  }
  const std::int64_t round = end - start;
  if (round <= 0) return;
  const auto count = static_cast<std::int64_t>(dungeons.size());
  for (Record& dungeon : dungeons) {
    const std::int64_t late = now - ToSeconds(dungeon.endDate) - kClaimSeconds;
    if (late < 0) continue;
    const std::int64_t rounds = late / round + 1;
    dungeon.id = WithNumber(dungeon.id, NumberOf(dungeon.id) + rounds * count);
    dungeon.startDate = ToDate(ToSeconds(dungeon.startDate) + rounds * round);
    dungeon.endDate = ToDate(ToSeconds(dungeon.endDate) + rounds * round);
  }
  std::ranges::stable_sort(dungeons, {}, [](const Record& dungeon) { return ToSeconds(dungeon.startDate); });
}

}  // namespace

void DatedContent::Renew(Season& season, int now) {
  const std::int64_t length = TimeHelper::ToTimestamp(season.EndDate()) - season.startTimestamp;
  if (length <= 0 || now < season.startTimestamp) return;
  const auto rounds = static_cast<int>((now - season.startTimestamp) / length);
  season.number += rounds;
  season.displayNumber += rounds;
  season.startTimestamp += static_cast<int>(rounds * length);
}

void DatedContent::Renew(Dungeon& dungeon, int now) {
  RenewAll(dungeon.weeklyDungeons, now);
  RenewAll(dungeon.clanDungeons, now);
}

std::string DatedContent::TemplateOf(const Dungeon& authored, std::string_view dungeonId) {
  const std::size_t count =
      DungeonHelper::IsWeekly(dungeonId) ? authored.weeklyDungeons.size() : authored.clanDungeons.size();
  const int number = NumberOf(dungeonId);
  if (count == 0 || number < 1) return std::string(dungeonId);
  return WithNumber(dungeonId, (number - 1) % static_cast<std::int64_t>(count) + 1);
}

}  // namespace Viza
