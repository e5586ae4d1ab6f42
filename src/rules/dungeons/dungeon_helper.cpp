/*
 * Looks dungeons up by id, converts between ids and numbers, and compares the dates of dated
 * dungeons with a given time. The kind of a dungeon is read from its id alone, and decides which
 * prefix is skipped and what is added to the number. Lookups return pointers into the caller's
 * content. The functions that take such a pointer accept null, so the result of a lookup can be
 * passed straight on.
 */
#include "rules/dungeons/dungeon_helper.h"

#include <algorithm>
#include <charconv>

#include "engine/format.h"
#include "rules/dungeons/dungeon.h"

namespace Viza::DungeonHelper {

namespace {

using std::chrono::seconds;

template <class Record>
const Record* Find(const std::vector<Record>& dungeons, std::string_view dungeonId) {
  const auto found = std::ranges::find(dungeons, dungeonId, &Record::id);
  return found == dungeons.end() ? nullptr : &*found;
}

// An id of neither dated kind counts as a floor, even if it is empty.
std::string_view PrefixOf(std::string_view dungeonId) {
  return IsWeekly(dungeonId) ? WEEKLY_PREFIX : IsClan(dungeonId) ? CLAN_PREFIX : DUNGEON_PREFIX;
}

DateTime StartOf(const Dungeon_WeeklyDungeon& dungeon) {
  return TimeHelper::ToDateTimeIso8601Format(dungeon.startDate);
}
DateTime EndOf(const Dungeon_WeeklyDungeon& dungeon) {
  return TimeHelper::ToDateTimeIso8601Format(dungeon.endDate);
}

}  // namespace

const Dungeon_Dungeon* GetDungeon(const Dungeon& content, std::string_view dungeonId) {
  return Find(content.dungeons, dungeonId);
}
const Dungeon_WeeklyDungeon* GetWeeklyDungeon(const Dungeon& content, std::string_view weeklyDungeonId) {
  return Find(content.weeklyDungeons, weeklyDungeonId);
}
const Dungeon_ClanDungeon* GetClanDungeon(const Dungeon& content, std::string_view clanDungeonId) {
  return Find(content.clanDungeons, clanDungeonId);
}
// Any id without the clan prefix is searched for among the weekly dungeons, even a floor's.
const Dungeon_WeeklyDungeon* FindWeeklyOrClanDungeon(const Dungeon& content, std::string_view dungeonId) {
  return IsClan(dungeonId) ? GetClanDungeon(content, dungeonId) : GetWeeklyDungeon(content, dungeonId);
}

int GetNumber(std::string_view id, std::string_view prefix) {
  // The prefix is skipped by its length and not compared. The minimum is needed because removing
  // more characters than the id has is undefined.
  id.remove_prefix(std::min(id.size(), prefix.size()));
  int number = 0;
  // Parsing stops at the first character after the number. Without digits or on overflow, the
  // number stays 0: "WKLY007" gives 7, "WKLY" gives 0.
  std::from_chars(id.data(), id.data() + id.size(), number);
  return number;
}

// Pads to at least three digits, so 1000 keeps all four.
std::string MakeId(std::string_view prefix, int number) { return Format("{0}{1:D3}", prefix, number); }

DungeonStageType GetDungeonStageType(std::string_view dungeonId) {
  const int first = IsWeekly(dungeonId) ? 1000 : IsClan(dungeonId) ? 10000 : 0;
  // "WKLY003" gives 1000 + 3 = 1003, which is Weekly3.
  return static_cast<DungeonStageType>(first + GetNumber(dungeonId, PrefixOf(dungeonId)));
}

int GetDungeonStageUniqueIndex(std::string_view dungeonId) {
  return dungeonId.empty() ? 1 : static_cast<int>(GetDungeonStageType(dungeonId));
}

// An id without a number gives -1.
int GetDungeonStageIndex(std::string_view dungeonId) { return GetNumber(dungeonId, PrefixOf(dungeonId)) - 1; }

int GetMaxDungeonLevel(const Dungeon_Dungeon* dungeon) {
  // Five rewards mean levels 0 to 4. An empty list gives 0 instead of -1.
  return dungeon ? std::max(0, static_cast<int>(dungeon->levelRewards.size()) - 1) : 0;
}

std::span<const MailReward> GetLevelRewards(const Dungeon_Dungeon* dungeon, int dungeonLevel) {
  // This check must come first, because a subspan that starts beyond the end is undefined.
  if (!dungeon || dungeonLevel < 0 || dungeonLevel >= static_cast<int>(dungeon->levelRewards.size()))
    return {};
  return std::span(dungeon->levelRewards).subspan(static_cast<std::size_t>(dungeonLevel), 1);
}

std::span<const MailReward> GetDungeonCurrentRewards(const Dungeon& content, std::string_view dungeonId) {
  const Dungeon_Dungeon* dungeon = GetDungeon(content, dungeonId);
  return dungeon ? std::span<const MailReward>(dungeon->rewards) : std::span<const MailReward>();
}
std::span<const MailReward> GetWeeklyDungeonRewards(const Dungeon& content,
                                                    std::string_view weeklyDungeonId) {
  const Dungeon_WeeklyDungeon* dungeon = GetWeeklyDungeon(content, weeklyDungeonId);
  return dungeon ? std::span<const MailReward>(dungeon->rewards) : std::span<const MailReward>();
}

bool IsPreparingWeeklyDungeon(const Dungeon_WeeklyDungeon* dungeon, DateTime now) {
  return dungeon && StartOf(*dungeon) > now;
}
bool IsProcessingWeeklyDungeon(const Dungeon_WeeklyDungeon* dungeon, DateTime now) {
  // Both limits are inclusive: a dungeon is open at its exact start and its exact end.
  return dungeon && !IsPreparingWeeklyDungeon(dungeon, now) && !IsExpiredWeeklyDungeon(dungeon, 0, now);
}
bool IsExpiredWeeklyDungeon(const Dungeon_WeeklyDungeon* dungeon, int offsetSeconds, DateTime now) {
  // With an offset of kClaimPeriodSeconds, a dungeon only expires once seven days have passed
  // since its end.
  return !dungeon || now > EndOf(*dungeon) + seconds(offsetSeconds);
}
bool IsPreparingClanDungeon(const Dungeon_ClanDungeon* dungeon, DateTime now) {
  return IsPreparingWeeklyDungeon(dungeon, now);
}
bool IsProcessingClanDungeon(const Dungeon_ClanDungeon* dungeon, DateTime now) {
  return IsProcessingWeeklyDungeon(dungeon, now);
}
bool IsExpiredClanDungeon(const Dungeon_ClanDungeon* dungeon, int offsetSeconds, DateTime now) {
  return IsExpiredWeeklyDungeon(dungeon, offsetSeconds, now);
}

}  // namespace Viza::DungeonHelper
