#include "rules/dungeons/dungeon_helper.h"

#include <algorithm>
#include <charconv>

#include "playerdata/records/player_dungeon.h"
#include "rules/dungeons/dungeon.h"

namespace Viza::DungeonHelper {

namespace {

using std::chrono::seconds;

constexpr int kStandInFinalWave = 999;

template <class Record>
const Record* Find(const std::vector<Record>& dungeons, std::string_view dungeonId) {
  const auto found = std::ranges::find(dungeons, dungeonId, &Record::id);
  return found == dungeons.end() ? nullptr : &*found;
}

std::string_view PrefixOf(std::string_view dungeonId) {
  return IsWeekly(dungeonId) ? WEEKLY_PREFIX : IsClan(dungeonId) ? CLAN_PREFIX : DUNGEON_PREFIX;
}

DateTime StartOf(const Dungeon_WeeklyDungeon& dungeon) {
  return TimeHelper::ToDateTimeIso8601Format(dungeon.startDate);
}
DateTime EndOf(const Dungeon_WeeklyDungeon& dungeon) {
  return TimeHelper::ToDateTimeIso8601Format(dungeon.endDate);
}

DungeonLockedReason CheckPrerequisite(const PlayerData_Dungeon& player, const Dungeon_Prerequisite& required,
                                      int tier, int cd) {
  if (tier < required.tier) return DungeonLockedReason::Tier;
  if (cd < required.cd) return DungeonLockedReason::CriticalDamage;
  int level = 0;
  if (required.dungeonId.empty() || player.TryCompletedStage(required.dungeonId, level))
    return DungeonLockedReason::None;
  return DungeonLockedReason::Prior;
}

/// The running dungeon of a list, or null.
template <class Record>
const Record* FindRunning(const std::vector<Record>& dungeons, DateTime now) {
  const auto running = std::ranges::find_if(
      dungeons, [&](const Record& dungeon) { return IsProcessingWeeklyDungeon(&dungeon, now); });
  return running == dungeons.end() ? nullptr : &*running;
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

int GetNumber(std::string_view id, std::string_view prefix) {
  id.remove_prefix(std::min(id.size(), prefix.size()));
  int number = 0;
  std::from_chars(id.data(), id.data() + id.size(), number);
  return number;
}

DungeonStageType GetDungeonStageType(std::string_view dungeonId) {
  const int first = IsWeekly(dungeonId) ? 1000 : IsClan(dungeonId) ? 10000 : 0;
  return static_cast<DungeonStageType>(first + GetNumber(dungeonId, PrefixOf(dungeonId)));
}

int GetDungeonStageUniqueIndex(std::string_view dungeonId) {
  return dungeonId.empty() ? 1 : static_cast<int>(GetDungeonStageType(dungeonId));
}

int GetDungeonStageIndex(std::string_view dungeonId) { return GetNumber(dungeonId, PrefixOf(dungeonId)) - 1; }

int GetFinalWaveForUI(std::string_view dungeonId, DungeonFacts facts) {
  const auto finalWave = [](const auto* dungeon) { return dungeon ? dungeon->finalWave : 0; };
  if (IsWeekly(dungeonId)) return finalWave(GetWeeklyDungeon(facts.content, dungeonId));
  if (IsClan(dungeonId)) return finalWave(GetClanDungeon(facts.content, dungeonId));
  return finalWave(GetDungeon(facts.content, dungeonId));
}

int GetDungeonChapter(std::string_view dungeonId, DungeonFacts facts) {
  const auto& chapters = facts.content.chapters;
  const auto chapter = std::ranges::find_if(chapters, [&](const Dungeon_Chapter& candidate) {
    return std::ranges::count(candidate.dungeonIds, dungeonId) > 0;
  });
  return chapter == chapters.end() ? 1 : static_cast<int>(chapter - chapters.begin()) + 1;
}

int GetMaxDungeonLevel(const Dungeon_Dungeon* dungeon) {
  return dungeon ? std::max(0, static_cast<int>(dungeon->levelRewards.size()) - 1) : 0;
}

std::span<const MailReward> GetLevelRewards(const Dungeon_Dungeon* dungeon, int dungeonLevel) {
  if (!dungeon || dungeonLevel < 0 || dungeonLevel >= static_cast<int>(dungeon->levelRewards.size()))
    return {};
  return std::span(dungeon->levelRewards).subspan(static_cast<std::size_t>(dungeonLevel), 1);
}

DungeonLockedReason GetLockedReason(std::string_view dungeonId, int tier, int cd, int& requiredTier,
                                    int& requiredCD, DungeonFacts facts) {
  requiredTier = 1;
  requiredCD = 0;
  const auto require = [&](const auto* dungeon) {
    if (!dungeon) return;
    requiredTier = dungeon->prerequisite.tier;
    requiredCD = dungeon->prerequisite.cd;
  };
  if (IsWeekly(dungeonId) || IsClan(dungeonId)) {
    const Dungeon_WeeklyDungeon* dungeon = GetWeeklyDungeon(facts.content, dungeonId);
    if (!IsWeekly(dungeonId)) dungeon = GetClanDungeon(facts.content, dungeonId);
    require(dungeon);
    return GetLockedReason(facts.player, dungeon, tier, cd, facts.now);
  }
  const Dungeon_Dungeon* dungeon = GetDungeon(facts.content, dungeonId);
  require(dungeon);
  return GetLockedReason(facts.player, dungeon, tier, cd);
}

DungeonLockedReason GetLockedReason(const PlayerData_Dungeon& player, const Dungeon_Dungeon* dungeon,
                                    int tier, int cd) {
  if (!dungeon) return DungeonLockedReason::Preparing;
  return CheckPrerequisite(player, dungeon->prerequisite, tier, cd);
}

DungeonLockedReason GetLockedReason(const PlayerData_Dungeon& player, const Dungeon_WeeklyDungeon* dungeon,
                                    int tier, int cd, DateTime now) {
  if (!dungeon || IsPreparingWeeklyDungeon(dungeon, now)) return DungeonLockedReason::Preparing;
  if (IsExpiredWeeklyDungeon(dungeon, 0, now)) return DungeonLockedReason::Expired;
  return CheckPrerequisite(player, dungeon->prerequisite, tier, cd);
}

bool IsPreparingWeeklyDungeon(const Dungeon_WeeklyDungeon* dungeon, DateTime now) {
  return dungeon && StartOf(*dungeon) > now;
}
bool IsProcessingWeeklyDungeon(const Dungeon_WeeklyDungeon* dungeon, DateTime now) {
  return dungeon && !IsPreparingWeeklyDungeon(dungeon, now) && !IsExpiredWeeklyDungeon(dungeon, 0, now);
}
bool IsExpiredWeeklyDungeon(const Dungeon_WeeklyDungeon* dungeon, int offsetSeconds, DateTime now) {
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

std::vector<const Dungeon_WeeklyDungeon*> GetProperWeekly(DungeonFacts facts) {
  const Dungeon_WeeklyDungeon* expired = nullptr;
  const Dungeon_WeeklyDungeon* preparing = nullptr;
  for (const Dungeon_WeeklyDungeon& dungeon : facts.content.weeklyDungeons) {
    if (IsExpiredWeeklyDungeon(&dungeon, 0, facts.now)) expired = &dungeon;
    if (!preparing && IsPreparingWeeklyDungeon(&dungeon, facts.now)) preparing = &dungeon;
  }
  std::vector shown{expired, FindRunning(facts.content.weeklyDungeons, facts.now), preparing};
  std::erase(shown, nullptr);
  return shown;
}

const Dungeon_WeeklyDungeon& GetCurrentWeekly(DungeonFacts facts) {
  static const Dungeon_WeeklyDungeon defaultWeeklyDungeon{
      .id = "WKLY001", .rewardId = "WKLY001", .finalWave = kStandInFinalWave};
  const Dungeon_WeeklyDungeon* running = FindRunning(facts.content.weeklyDungeons, facts.now);
  return running ? *running : defaultWeeklyDungeon;
}

const Dungeon_ClanDungeon& GetCurrentClan(DungeonFacts facts) {
  static const Dungeon_ClanDungeon defaultClanDungeon{
      {.id = "CLAN001", .rewardId = "CLAN001", .finalWave = kStandInFinalWave}};
  const Dungeon_ClanDungeon* running = FindRunning(facts.content.clanDungeons, facts.now);
  return running ? *running : defaultClanDungeon;
}

}  // namespace Viza::DungeonHelper
