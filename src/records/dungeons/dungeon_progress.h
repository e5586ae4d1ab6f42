#pragma once
#include <span>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/ordered_map.h"
#include "records/dungeons/dungeon_facts.h"
#include "rules/dungeons/dungeon_types.h"

namespace Viza {

struct Dungeon_Dungeon;
struct Dungeon_WeeklyDungeon;
struct MailReward;

/// How far the player is in the dungeons, what can be claimed there, and where to go next. Levels count from
/// 0, and -1 is none.
namespace DungeonHelper {

// A level was cleared, or its reward taken: only the highest counts. Weekly and clan dungeons count the times
// instead.
void CompleteDungeon(PlayerData_Dungeon& player, std::string_view dungeonId, int dungeonLevel);
void RewardDungeon(PlayerData_Dungeon& player, std::string_view dungeonId, int dungeonLevel);

/// Whether any level is completed.
bool IsCompleted(const PlayerData_Dungeon& player, const Dungeon_Dungeon* dungeon);
bool IsCompleted(const PlayerData_Dungeon& player, const Dungeon_WeeklyDungeon* dungeon);
bool IsCompleted(const PlayerData_Dungeon& player, std::string_view dungeonId);
/// Whether a floor is completed up to a level, both counted from 1.
bool IsCompleted(const PlayerData_Dungeon& player, int floor, int level);

/// Whether any reward is taken.
bool IsClaimed(const PlayerData_Dungeon& player, const Dungeon_Dungeon* dungeon);
bool IsClaimed(const PlayerData_Dungeon& player, const Dungeon_WeeklyDungeon* dungeon);
bool IsClaimedFinal(const PlayerData_Dungeon& player, const Dungeon_WeeklyDungeon* dungeon);

// Up to the last level
bool IsAllCompleted(const PlayerData_Dungeon& player, const Dungeon_Dungeon* dungeon);
bool IsAllRewarded(const PlayerData_Dungeon& player, const Dungeon_Dungeon* dungeon);
bool IsAllCompletedAndRewarded(const PlayerData_Dungeon& player, const Dungeon_Dungeon* dungeon);
bool IsDungeonLevelCompleted(std::string_view dungeonId, DungeonFacts facts);

int GetCompletedDungeonLevel(const PlayerData_Dungeon& player, const Dungeon_Dungeon* dungeon);
int GetClaimedDungeonLevel(const PlayerData_Dungeon& player, const Dungeon_Dungeon* dungeon);

// Of a weekly or a clan dungeon: its clears, and how many of them are paid
int GetWeeklyDungeonProgress(const PlayerData_Dungeon& player, std::string_view dungeonId);
int GetWeeklyDungeonClaimed(const PlayerData_Dungeon& player, std::string_view dungeonId);
/// Of its clears, those that pay: once nothing more can be won, it is only played.
int GetClearsThatPay(const PlayerData_Dungeon& player, const Dungeon_WeeklyDungeon& dungeon);

/// From then on a weekly dungeon has nothing more to give.
inline constexpr int kFinalWeeklyClear = 10;
// What waits there: for each clear, and once for all of them
bool IsClearUnpaid(const Dungeon_WeeklyDungeon& dungeon, DungeonFacts facts);
bool IsPrizeWaiting(const Dungeon_WeeklyDungeon& dungeon, DungeonFacts facts);

/// Also for numbers of clears without a name of their own.
DungeonCompleteState GetCompleteState(std::string_view dungeonId, DungeonFacts facts);

/// What the next clear brings; empty when nothing.
std::span<const MailReward> GetNextRewards(std::string_view dungeonId, int dungeonLevel, DungeonFacts facts);

/// Whether a reward waits, by the index of each floor.
OrderedMap<int, bool> DungeonStageRewardsList(DungeonFacts facts);

enum class WeeklyDungeonRewardType { None, RepeatReward, FinalReward };
/// What waits in each of the weekly dungeons, by the place in the list.
OrderedMap<int, WeeklyDungeonRewardType> WeeklyDungeonStageRewardsList(DungeonFacts facts);

/// In the order of the list: dungeons with a reward that waits, and each chapter with whether its own does.
std::vector<std::pair<std::string, bool>> GetRewardableEnumerate(DungeonFacts facts);

/// The place after the last one cleared.
DungeonStageType GetNextDungeonStage(DungeonFacts facts);

/// The first dungeon that is not finished, then a weekly one; empty when there is none.
std::string GetDungeonIdToPlayNext(DungeonFacts facts);
int GetDungeonStageIndexToPlayNext(DungeonFacts facts);

/// The name of the highest floor with a clear; empty when there is none.
std::string GetMaxStageTitle(DungeonFacts facts);

}  // namespace DungeonHelper
}  // namespace Viza
