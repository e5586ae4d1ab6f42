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

constexpr std::int64_t kDay = 86'400;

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
using DungeonHelper::kSecondsToClaim;
using DungeonHelper::WEEKLY_PREFIX;

int NumberOf(std::string_view dungeonId) { return DungeonHelper::GetNumber(dungeonId, WEEKLY_PREFIX); }

/// The waves stay those of the id that was authored.
void SetNumber(Dungeon_WeeklyDungeon& dungeon, std::int64_t number) {
  if (dungeon.waves.empty()) dungeon.waves = dungeon.id;
  dungeon.id = Format("{0}{1:D3}", dungeon.id.substr(0, WEEKLY_PREFIX.size()), number);
}

std::int64_t Begin(const Season& season) { return season.startTimestamp; }
std::int64_t End(const Season& season) { return TimeHelper::ToTimestamp(season.EndDate()); }
std::int64_t Begin(const Dungeon_WeeklyDungeon& dungeon) { return ToSeconds(dungeon.startDate); }
std::int64_t End(const Dungeon_WeeklyDungeon& dungeon) { return ToSeconds(dungeon.endDate); }

/// Forgets what only a wrong clock has let begin. True: the clock is wrong now, and nothing is forgotten.
template <class Record>
bool IsBefore(std::vector<Record>& begun, int now) {
  if (!begun.empty() && now < Begin(begun.front())) return true;
  std::erase_if(begun, [=](const Record& each) { return Begin(each) > now; });
  return false;
}

/// Moves entries that ran out behind the last one, as often as it takes. Each stays for a while, unless the
/// others are over before.
template <class Record>
void Repeat(std::vector<Record>& dungeons, int now) {
  if (dungeons.empty()) return;
  std::int64_t start = Begin(dungeons.front());
  std::int64_t end = start;
  for (const Record& dungeon : dungeons) {
    start = std::min(start, Begin(dungeon));
    end = std::max(end, End(dungeon));
  }
  const std::int64_t round = end - start;
  if (round <= 0) return;
  const auto count = static_cast<std::int64_t>(dungeons.size());
  for (Record& dungeon : dungeons) {
    const std::int64_t others = round - (End(dungeon) - Begin(dungeon));
    const std::int64_t late = now - End(dungeon) - std::min<std::int64_t>(kSecondsToClaim, others);
    if (late < 0) continue;
    const std::int64_t rounds = late / round + 1;
    SetNumber(dungeon, NumberOf(dungeon.id) + rounds * count);
    dungeon.startDate = ToDate(Begin(dungeon) + rounds * round);
    dungeon.endDate = ToDate(End(dungeon) + rounds * round);
  }
  std::ranges::stable_sort(dungeons, {}, [](const Record& dungeon) { return Begin(dungeon); });
}

void Repeat(Season& season, int now) {
  const std::int64_t length = End(season) - Begin(season);
  if (length <= 0 || now < season.startTimestamp) return;
  const auto rounds = static_cast<int>((now - season.startTimestamp) / length);
  season.number += rounds;
  season.displayNumber += rounds;
  season.startTimestamp += static_cast<int>(rounds * length);
}

Season InPlaceOf(const Season& place, Season season) {
  season.number = place.number;
  season.displayNumber = place.displayNumber;
  season.startTimestamp = place.startTimestamp;
  return season;
}

/// When the last season is over, and the one that is written begins.
std::int64_t NextBegin(const Season& last, const Season& written, std::int64_t planned, int now) {
  const std::int64_t begin = Begin(written), end = End(last);
  // The services may have rested when its time came.
  const bool isAhead = begin > Begin(last) && (begin > now || begin == planned);
  return isAhead ? begin : now < end ? end : std::max({begin, end, planned});
}

/// The last one before a gap goes on until the next begins.
template <class Record>
void CloseGaps(std::vector<Record>& dungeons) {
  for (std::size_t next = 1; next < dungeons.size(); ++next)
    if (End(dungeons[next - 1]) < Begin(dungeons[next]))
      dungeons[next - 1].endDate = dungeons[next].startDate;
}

/// Whoever comes after those that have begun begins when they are over, with a number of his own.
template <class Record>
void Renew(std::vector<Record>& dungeons, std::vector<Record>& begun, int now) {
  Repeat(dungeons, now);
  if (IsBefore(begun, now)) return;
  std::vector<Record> all = begun;
  for (Record& dungeon : dungeons) {
    if (!all.empty()) {
      const Record& last = all.back();
      if (End(dungeon) <= End(last)) continue;
      if (Begin(dungeon) < End(last)) dungeon.startDate = last.endDate;
      if (NumberOf(dungeon.id) <= NumberOf(last.id)) SetNumber(dungeon, NumberOf(last.id) + 1);
    }
    all.push_back(std::move(dungeon));
  }
  const auto isOver = [=](const Record& each) { return now >= End(each) + kSecondsToClaim; };
  begun = all;
  std::erase_if(begun, [=](const Record& each) { return Begin(each) > now; });
  CloseGaps(begun);
  if (!begun.empty() && begun.size() < all.size() && End(begun.back()) <= now) {
    // It goes on until the next begins: whatever is written then, players have played it until today.
    const std::int64_t midnight = (now / kDay + 1) * kDay;
    begun.back().endDate = ToDate(std::min(midnight, Begin(all[begun.size()])));
  }
  if (!begun.empty())  // the last stays, also when nothing follows for long: its number doesn't come again
    begun.erase(begun.begin(), std::find_if_not(begun.begin(), begun.end() - 1, isOver));
  CloseGaps(all);
  std::erase_if(all, isOver);
  dungeons = std::move(all);
}

}  // namespace

void DatedContent::Renew(Season& season, BegunContent& content, int now) {
  std::vector<Season>& begun = content.seasons;
  const std::size_t known = begun.size();
  if (IsBefore(begun, now)) return Repeat(season, now);
  if (begun.size() < known) content.nextSeason = 0;
  if (!begun.empty()) {
    Season& last = begun.back();
    if (last.tiers.empty()) last = InPlaceOf(last, season);
    const auto next = static_cast<int>(NextBegin(last, season, content.nextSeason, now));
    if (now < next) {
      content.nextSeason = next;
      season = last;
      season.endCooltimeSeconds += next - static_cast<int>(End(last));
      return;
    }
    season.startTimestamp = next;
  }
  Repeat(season, now);
  if (!begun.empty()) {  // whatever is written: players know the one before by its number
    season.number = begun.back().number + 1;
    season.displayNumber = begun.back().displayNumber + 1;
  }
  if (season.startTimestamp <= now) begun.push_back(season);
}

void DatedContent::Renew(Dungeon& dungeon, BegunContent& begun, int now) {
  Viza::Renew(dungeon.weeklyDungeons, begun.weeklyDungeons, now);
  Viza::Renew(dungeon.clanDungeons, begun.clanDungeons, now);
}

}  // namespace Viza
