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

/// The player's progress in the dungeons, the rewards that they can claim, and the next dungeon to play.
/// Levels are counted from 0; -1 means none.
namespace DungeonHelper {

// Records a completed level, or its claimed reward. Only the highest level is kept. For weekly and clan
// dungeons, the number of times is counted instead.
void CompleteDungeon(PlayerData_Dungeon& player, std::string_view dungeonId, int dungeonLevel);
void RewardDungeon(PlayerData_Dungeon& player, std::string_view dungeonId, int dungeonLevel);

/// Whether the player has completed any level of the dungeon, or the weekly dungeon at least once. The
/// overload with an id is for floors only.
bool IsCompleted(const PlayerData_Dungeon& player, const Dungeon_Dungeon* dungeon);
bool IsCompleted(const PlayerData_Dungeon& player, const Dungeon_WeeklyDungeon* dungeon);
bool IsCompleted(const PlayerData_Dungeon& player, std::string_view dungeonId);
/// Whether a floor is completed up to a level, both counted from 1.
bool IsCompleted(const PlayerData_Dungeon& player, int floor, int level);

/// Whether the player has claimed any reward of the dungeon, or the prize for all clears.
bool IsClaimed(const PlayerData_Dungeon& player, const Dungeon_Dungeon* dungeon);
bool IsClaimed(const PlayerData_Dungeon& player, const Dungeon_WeeklyDungeon* dungeon);
bool IsClaimedFinal(const PlayerData_Dungeon& player, const Dungeon_WeeklyDungeon* dungeon);

// Whether all levels of the dungeon are completed, or their rewards claimed.
bool IsAllCompleted(const PlayerData_Dungeon& player, const Dungeon_Dungeon* dungeon);
bool IsAllRewarded(const PlayerData_Dungeon& player, const Dungeon_Dungeon* dungeon);
bool IsAllCompletedAndRewarded(const PlayerData_Dungeon& player, const Dungeon_Dungeon* dungeon);
bool IsDungeonLevelCompleted(std::string_view dungeonId, DungeonFacts facts);

int GetCompletedDungeonLevel(const PlayerData_Dungeon& player, const Dungeon_Dungeon* dungeon);
int GetClaimedDungeonLevel(const PlayerData_Dungeon& player, const Dungeon_Dungeon* dungeon);

// How often the player has cleared a weekly or clan dungeon, and how many rewards for these clears they have
// claimed.
int GetWeeklyDungeonProgress(const PlayerData_Dungeon& player, std::string_view dungeonId);
int GetWeeklyDungeonClaimed(const PlayerData_Dungeon& player, std::string_view dungeonId);
/// How many of the player's clears give a reward: at most `dungeon.repeat`.
int CountClearsWithReward(const PlayerData_Dungeon& player, const Dungeon_WeeklyDungeon& dungeon);

/// The highest value that `Dungeon_WeeklyDungeon::repeat` may have.
inline constexpr int kMaxRewardedClears = 10;
// Whether the player can claim the reward for a single clear, or the prize for all of them.
bool HasUnclaimedClearReward(const Dungeon_WeeklyDungeon& dungeon, DungeonFacts facts);
bool HasUnclaimedFinalReward(const Dungeon_WeeklyDungeon& dungeon, DungeonFacts facts);
/// Whether the weekly or clan dungeon is open, or has ended but still has a reward for the player to claim.
bool IsOpenOrClaimable(const Dungeon_WeeklyDungeon& dungeon, DungeonFacts facts);
/// The weekly dungeons with a reward to claim, the last one that has ended, the running one and the next one,
/// in the order of their dates.
std::vector<const Dungeon_WeeklyDungeon*> GetProperWeekly(DungeonFacts facts);

/// How often the player has cleared a weekly or clan dungeon; CompleteFinally after `kMaxRewardedClears` or
/// more clears. For other dungeons, CompleteFinally if any level is completed, otherwise None.
DungeonCompleteState GetCompleteState(std::string_view dungeonId, DungeonFacts facts);

/// The rewards to display for a dungeon's level, or for the next clear of a weekly or clan dungeon. Empty if
/// there are none.
std::span<const MailReward> GetNextRewards(std::string_view dungeonId, int dungeonLevel, DungeonFacts facts);

/// For the index of each floor, whether a reward can be claimed.
OrderedMap<int, bool> DungeonStageRewardsList(DungeonFacts facts);

enum class WeeklyDungeonRewardType { None, RepeatReward, FinalReward };
/// For the index of each weekly dungeon, the reward that can be claimed.
OrderedMap<int, WeeklyDungeonRewardType> WeeklyDungeonStageRewardsList(DungeonFacts facts);

/// Lists the chapters, each after its dungeons. An entry contains an id and whether its reward can be
/// claimed. Dungeons without a reward to claim are left out.
std::vector<std::pair<std::string, bool>> GetRewardableEnumerate(DungeonFacts facts);

/// The floor after the last entry in the player's list of cleared floors. After the ninth floor, the weekly
/// dungeon after the last entry in the list of cleared weekly dungeons; but Weekly10 is followed by itself.
/// The result may have ended, or not exist yet.
DungeonStageType GetNextDungeonStage(DungeonFacts facts);

/// The first floor with a level that isn't completed, or the running weekly dungeon if all levels are
/// completed. The first function returns its id, or an empty id if there is no dungeon to play. The second
/// returns its DungeonStageType as a number, or 1.
std::string GetDungeonIdToPlayNext(DungeonFacts facts);
int GetDungeonStageIndexToPlayNext(DungeonFacts facts);

/// The name of the highest floor on which the player has cleared a level; empty if there is none.
std::string GetMaxStageTitle(DungeonFacts facts);

}  // namespace DungeonHelper
}  // namespace Viza
