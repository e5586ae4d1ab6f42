#include "records/dungeons/dungeon_progress.h"

#include <algorithm>

#include "engine/format.h"
#include "records/dungeons/dungeon_access.h"
#include "records/dungeons/dungeon_chapter_helper.h"
#include "records/player_dungeon.h"
#include "rules/constants/battle.h"
#include "rules/dungeons/dungeon.h"
#include "rules/dungeons/dungeon_helper.h"

namespace Viza::DungeonHelper {

namespace {

const CountableString* Find(const std::vector<CountableString>& counts, std::string_view id) {
  const auto found = std::ranges::find(counts, id, &CountableString::id);
  return found == counts.end() ? nullptr : &*found;
}

int FindCount(const std::vector<CountableString>& counts, std::string_view id) {
  const CountableString* entry = Find(counts, id);
  return entry ? entry->count : 0;
}

/// Returns the count for the id. If there is none, it is added with the value `first`.
int& EnsureCount(std::vector<CountableString>& counts, std::string_view id, int first) {
  const auto found = std::ranges::find(counts, id, &CountableString::id);
  return found == counts.end() ? counts.emplace_back(std::string(id), first).count : found->count;
}

void RaiseLevel(std::vector<CountableString>& levels, std::string_view id, int level) {
  int& highest = EnsureCount(levels, id, level);
  highest = std::max(highest, level);
}

int CompletedLevel(const PlayerData_Dungeon& player, std::string_view dungeonId) {
  int level = -1;
  player.TryCompletedStage(dungeonId, level);
  return level;
}

int RewardedLevel(const PlayerData_Dungeon& player, std::string_view dungeonId) {
  int level = -1;
  player.TryRewardedStage(dungeonId, level);
  return level;
}

bool IsRewardClaimable(const PlayerData_Dungeon& player, std::string_view dungeonId) {
  return RewardedLevel(player, dungeonId) < CompletedLevel(player, dungeonId);
}

}  // namespace

void CompleteDungeon(PlayerData_Dungeon& player, std::string_view dungeonId, int dungeonLevel) {
  if (IsWeekly(dungeonId))
    ++EnsureCount(player.completedWeekly, dungeonId, 0);
  else if (IsClan(dungeonId))
    ++EnsureCount(player.completedClan, dungeonId, 0);
  else
    RaiseLevel(player.completedDungeonLevels, dungeonId, dungeonLevel);
}

void RewardDungeon(PlayerData_Dungeon& player, std::string_view dungeonId, int dungeonLevel) {
  if (IsWeekly(dungeonId) || IsClan(dungeonId))
    ++EnsureCount(player.rewardedWeekly, dungeonId, 0);
  else
    RaiseLevel(player.rewardedDungeonLevels, dungeonId, dungeonLevel);
}

bool IsCompleted(const PlayerData_Dungeon& player, const Dungeon_Dungeon* dungeon) {
  return dungeon && IsCompleted(player, dungeon->id);
}
bool IsCompleted(const PlayerData_Dungeon& player, const Dungeon_WeeklyDungeon* dungeon) {
  return dungeon && Find(player.completedWeekly, dungeon->id);
}
bool IsCompleted(const PlayerData_Dungeon& player, std::string_view dungeonId) {
  return Find(player.completedDungeonLevels, dungeonId) != nullptr;
}
bool IsCompleted(const PlayerData_Dungeon& player, int floor, int level) {
  return CompletedLevel(player, Format("D{0:D3}", floor)) >= level - 1;
}

bool IsClaimed(const PlayerData_Dungeon& player, const Dungeon_Dungeon* dungeon) {
  return dungeon && Find(player.rewardedDungeonLevels, dungeon->id);
}
bool IsClaimed(const PlayerData_Dungeon& player, const Dungeon_WeeklyDungeon* dungeon) {
  return dungeon && FindCount(player.rewardedWeekly, dungeon->id) > 0;
}
bool IsClaimedFinal(const PlayerData_Dungeon& player, const Dungeon_WeeklyDungeon* dungeon) {
  return dungeon && std::ranges::count(player.rewardedWeeklyFinal, dungeon->id) > 0;
}

bool IsAllCompleted(const PlayerData_Dungeon& player, const Dungeon_Dungeon* dungeon) {
  return GetCompletedDungeonLevel(player, dungeon) >= GetMaxDungeonLevel(dungeon);
}
bool IsAllRewarded(const PlayerData_Dungeon& player, const Dungeon_Dungeon* dungeon) {
  return GetClaimedDungeonLevel(player, dungeon) >= GetMaxDungeonLevel(dungeon);
}
bool IsAllCompletedAndRewarded(const PlayerData_Dungeon& player, const Dungeon_Dungeon* dungeon) {
  return IsAllCompleted(player, dungeon) && IsAllRewarded(player, dungeon);
}
bool IsDungeonLevelCompleted(std::string_view dungeonId, DungeonFacts facts) {
  return !IsWeekly(dungeonId) && !IsClan(dungeonId) &&
         IsAllCompleted(facts.player, GetDungeon(facts.content, dungeonId));
}

int GetCompletedDungeonLevel(const PlayerData_Dungeon& player, const Dungeon_Dungeon* dungeon) {
  return dungeon ? CompletedLevel(player, dungeon->id) : -1;
}
int GetClaimedDungeonLevel(const PlayerData_Dungeon& player, const Dungeon_Dungeon* dungeon) {
  return dungeon ? RewardedLevel(player, dungeon->id) : -1;
}

int GetWeeklyDungeonProgress(const PlayerData_Dungeon& player, std::string_view dungeonId) {
  return FindCount(IsClan(dungeonId) ? player.completedClan : player.completedWeekly, dungeonId);
}
int GetWeeklyDungeonClaimed(const PlayerData_Dungeon& player, std::string_view dungeonId) {
  return FindCount(player.rewardedWeekly, dungeonId);
}

int CountClearsWithReward(const PlayerData_Dungeon& player, const Dungeon_WeeklyDungeon& dungeon) {
  return std::min(GetWeeklyDungeonProgress(player, dungeon.id), dungeon.repeat);
}

bool HasUnclaimedClearReward(const Dungeon_WeeklyDungeon& dungeon, DungeonFacts facts) {
  return GetWeeklyDungeonClaimed(facts.player, dungeon.id) < CountClearsWithReward(facts.player, dungeon) &&
         !IsExpiredWeeklyDungeon(&dungeon, kClaimPeriodSeconds, facts.now);
}
bool HasUnclaimedFinalReward(const Dungeon_WeeklyDungeon& dungeon, DungeonFacts facts) {
  return GetWeeklyDungeonProgress(facts.player, dungeon.id) >= dungeon.repeat &&
         !IsClaimedFinal(facts.player, &dungeon) &&
         !IsExpiredWeeklyDungeon(&dungeon, kClaimPeriodSeconds, facts.now);
}

bool IsOpenOrClaimable(const Dungeon_WeeklyDungeon& dungeon, DungeonFacts facts) {
  return IsProcessingWeeklyDungeon(&dungeon, facts.now) || HasUnclaimedClearReward(dungeon, facts) ||
         HasUnclaimedFinalReward(dungeon, facts);
}

std::vector<const Dungeon_WeeklyDungeon*> GetProperWeekly(DungeonFacts facts) {
  std::vector<const Dungeon_WeeklyDungeon*> proper;
  for (const Dungeon_WeeklyDungeon& dungeon : facts.content.weeklyDungeons) {  // in the order of their dates
    const bool hasEnded = IsExpiredWeeklyDungeon(&dungeon, 0, facts.now);
    if (hasEnded && !proper.empty() && !IsOpenOrClaimable(*proper.back(), facts)) proper.pop_back();
    proper.push_back(&dungeon);
    if (IsPreparingWeeklyDungeon(&dungeon, facts.now)) break;
  }
  return proper;
}

DungeonCompleteState GetCompleteState(std::string_view dungeonId, DungeonFacts facts) {
  if (IsWeekly(dungeonId) || IsClan(dungeonId)) {
    const int clears = GetWeeklyDungeonProgress(facts.player, dungeonId);
    return clears >= kMaxRewardedClears ? DungeonCompleteState::CompleteFinally
                                        : static_cast<DungeonCompleteState>(clears);
  }
  return IsCompleted(facts.player, dungeonId) ? DungeonCompleteState::CompleteFinally
                                              : DungeonCompleteState::None;
}

std::span<const MailReward> GetNextRewards(std::string_view dungeonId, int dungeonLevel, DungeonFacts facts) {
  if (!IsWeekly(dungeonId) && !IsClan(dungeonId)) {
    if (RewardedLevel(facts.player, dungeonId) >= dungeonLevel) return {};
    return GetLevelRewards(GetDungeon(facts.content, dungeonId), dungeonLevel);
  }
  const Dungeon_WeeklyDungeon* dungeon = FindWeeklyOrClanDungeon(facts.content, dungeonId);
  if (!dungeon || GetWeeklyDungeonProgress(facts.player, dungeonId) >= dungeon->repeat) return {};
  switch (GetCompleteState(dungeonId, facts)) {
    case DungeonCompleteState::CompleteFinally:
      return {};
    case DungeonCompleteState::Clear10Times:
      return dungeon->finalRewards;
    default:
      return dungeon->rewards;
  }
}

OrderedMap<int, bool> DungeonStageRewardsList(DungeonFacts facts) {
  OrderedMap<int, bool> rewards;
  for (const Dungeon_Dungeon& dungeon : facts.content.dungeons)
    rewards[GetDungeonStageIndex(dungeon.id)] = IsRewardClaimable(facts.player, dungeon.id);
  return rewards;
}

OrderedMap<int, WeeklyDungeonRewardType> WeeklyDungeonStageRewardsList(DungeonFacts facts) {
  using enum WeeklyDungeonRewardType;
  OrderedMap<int, WeeklyDungeonRewardType> rewards;
  for (const Dungeon_WeeklyDungeon& dungeon : facts.content.weeklyDungeons)
    rewards[GetDungeonStageIndex(dungeon.id)] = HasUnclaimedFinalReward(dungeon, facts)   ? FinalReward
                                                : HasUnclaimedClearReward(dungeon, facts) ? RepeatReward
                                                                                          : None;
  return rewards;
}

std::vector<std::pair<std::string, bool>> GetRewardableEnumerate(DungeonFacts facts) {
  std::vector<std::pair<std::string, bool>> entries;
  for (const Dungeon_Chapter& chapter : facts.content.chapters) {
    if (chapter.dungeonIds.empty()) continue;
    for (const std::string& dungeonId : chapter.dungeonIds)
      if (IsRewardClaimable(facts.player, dungeonId)) entries.emplace_back(dungeonId, true);
    const bool isCleared = std::ranges::all_of(chapter.dungeonIds, [&](const std::string& dungeonId) {
      return IsCompleted(facts.player, dungeonId);
    });
    entries.emplace_back(chapter.id, isCleared && !DungeonChapterHelper::IsRewarded(facts.player, &chapter));
  }
  return entries;
}

DungeonStageType GetNextDungeonStage(DungeonFacts facts) {
  const auto lastNumber = [](const std::vector<CountableString>& cleared, std::string_view prefix) {
    return cleared.empty() ? 0 : GetNumber(cleared.back().id, prefix);
  };
  const int floor = lastNumber(facts.player.completedDungeonLevels, DUNGEON_PREFIX);
  if (floor != static_cast<int>(DungeonStageType::Stage9)) return static_cast<DungeonStageType>(floor + 1);
  const int weekly = lastNumber(facts.player.completedWeekly, WEEKLY_PREFIX);
  if (weekly == 10) return DungeonStageType::Weekly10;
  return static_cast<DungeonStageType>(static_cast<int>(DungeonStageType::Weekly1) + weekly);
}

std::string GetDungeonIdToPlayNext(DungeonFacts facts) {
  if (facts.content.chapters.empty()) return {};
  for (const Dungeon_Chapter& chapter : facts.content.chapters)
    for (const std::string& dungeonId : chapter.dungeonIds)
      if (CompletedLevel(facts.player, dungeonId) < Constants::MaxDungeonStageLevelCount - 1)
        return dungeonId;
  for (const Dungeon_WeeklyDungeon& weekly : facts.content.weeklyDungeons)
    if (IsProcessingWeeklyDungeon(&weekly, facts.now)) return weekly.id;
  return {};
}

int GetDungeonStageIndexToPlayNext(DungeonFacts facts) {
  return GetDungeonStageUniqueIndex(GetDungeonIdToPlayNext(facts));
}

std::string GetMaxStageTitle(DungeonFacts facts) {
  const Dungeon_Dungeon* highest = nullptr;
  for (const Dungeon_Dungeon& dungeon : facts.content.dungeons)
    if (IsCompleted(facts.player, &dungeon) && (!highest || dungeon.order > highest->order))
      highest = &dungeon;
  return highest ? GetDungeonName(highest) : std::string();
}

}  // namespace Viza::DungeonHelper
