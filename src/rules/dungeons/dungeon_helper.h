#pragma once
#include <span>
#include <string>
#include <string_view>

#include "rules/dungeons/dungeon_types.h"
#include "rules/time_helper.h"

namespace Viza {

struct Dungeon;
struct Dungeon_ClanDungeon;
struct Dungeon_Dungeon;
struct Dungeon_WeeklyDungeon;
struct MailReward;

/// Finds dungeons by their ids, and checks whether they are open. Ids look like "D001", "WKLY001" for a
/// weekly dungeon, and "CLAN001" for a clan dungeon.
namespace DungeonHelper {

inline constexpr std::string_view DUNGEON_PREFIX = "D";
inline constexpr std::string_view WEEKLY_PREFIX = "WKLY";
inline constexpr std::string_view CLAN_PREFIX = "CLAN";

constexpr bool IsWeekly(std::string_view dungeonId) {
  return dungeonId.find(WEEKLY_PREFIX) != dungeonId.npos;
}
constexpr bool IsClan(std::string_view dungeonId) { return dungeonId.find(CLAN_PREFIX) != dungeonId.npos; }

// Null if no dungeon has the id. GetDungeon only finds floors, not weekly or clan dungeons.
const Dungeon_Dungeon* GetDungeon(const Dungeon& content, std::string_view dungeonId);
const Dungeon_WeeklyDungeon* GetWeeklyDungeon(const Dungeon& content, std::string_view weeklyDungeonId);
const Dungeon_ClanDungeon* GetClanDungeon(const Dungeon& content, std::string_view clanDungeonId);
/// Returns a weekly or a clan dungeon.
const Dungeon_WeeklyDungeon* FindWeeklyOrClanDungeon(const Dungeon& content, std::string_view dungeonId);

/// Returns the type of a dungeon. It can be a number without an enumerator, as for clan dungeons, which start
/// at 10001.
DungeonStageType GetDungeonStageType(std::string_view dungeonId);
/// Returns the DungeonStageType as a number, or 1 for an empty id.
int GetDungeonStageUniqueIndex(std::string_view dungeonId);
/// Returns the dungeon's number, counted from 0: 0 for "D001".
int GetDungeonStageIndex(std::string_view dungeonId);
/// Returns the number that follows the prefix in an id.
int GetNumber(std::string_view id, std::string_view prefix);
/// Returns "WKLY007" for the prefix "WKLY" and 7.
std::string MakeId(std::string_view prefix, int number);

/// Returns the highest level. Levels start at 0.
int GetMaxDungeonLevel(const Dungeon_Dungeon* dungeon);
/// Returns a list with the reward of a level. It is empty if the level doesn't exist.
std::span<const MailReward> GetLevelRewards(const Dungeon_Dungeon* dungeon, int dungeonLevel);

// Return the `rewards` of a dungeon. Empty if no dungeon of this kind has the id.
std::span<const MailReward> GetDungeonCurrentRewards(const Dungeon& content, std::string_view dungeonId);
std::span<const MailReward> GetWeeklyDungeonRewards(const Dungeon& content, std::string_view weeklyDungeonId);

/// How long the rewards of a dated dungeon can be claimed after its end.
inline constexpr int kClaimPeriodSeconds = 604'800;
// The state of a dated dungeon. Null counts as expired. `offsetSeconds` is added to the dungeon's end.
bool IsPreparingWeeklyDungeon(const Dungeon_WeeklyDungeon* dungeon, DateTime now = TimeHelper::UtcNow());
bool IsProcessingWeeklyDungeon(const Dungeon_WeeklyDungeon* dungeon, DateTime now = TimeHelper::UtcNow());
bool IsExpiredWeeklyDungeon(const Dungeon_WeeklyDungeon* dungeon, int offsetSeconds,
                            DateTime now = TimeHelper::UtcNow());
bool IsPreparingClanDungeon(const Dungeon_ClanDungeon* dungeon, DateTime now = TimeHelper::UtcNow());
bool IsProcessingClanDungeon(const Dungeon_ClanDungeon* dungeon, DateTime now = TimeHelper::UtcNow());
bool IsExpiredClanDungeon(const Dungeon_ClanDungeon* dungeon, int offsetSeconds,
                          DateTime now = TimeHelper::UtcNow());

}  // namespace DungeonHelper
}  // namespace Viza
