#include "records/dungeons/dungeon_access.h"

#include <algorithm>

#include "records/player_dungeon.h"
#include "rules/dungeons/dungeon.h"

namespace Viza::DungeonHelper {

namespace {

constexpr int kDefaultFinalWave = 999;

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
    const Dungeon_WeeklyDungeon* dungeon = FindWeeklyOrClanDungeon(facts.content, dungeonId);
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

const Dungeon_WeeklyDungeon& GetCurrentWeekly(DungeonFacts facts) {
  static const Dungeon_WeeklyDungeon defaultWeeklyDungeon{
      .id = "WKLY001", .rewardId = "WKLY001", .finalWave = kDefaultFinalWave};
  const Dungeon_WeeklyDungeon* running = FindRunning(facts.content.weeklyDungeons, facts.now);
  return running ? *running : defaultWeeklyDungeon;
}

const Dungeon_ClanDungeon& GetCurrentClan(DungeonFacts facts) {
  static const Dungeon_ClanDungeon defaultClanDungeon{
      {.id = "CLAN001", .rewardId = "CLAN001", .finalWave = kDefaultFinalWave}};
  const Dungeon_ClanDungeon* running = FindRunning(facts.content.clanDungeons, facts.now);
  return running ? *running : defaultClanDungeon;
}

}  // namespace Viza::DungeonHelper
