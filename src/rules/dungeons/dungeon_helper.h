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

/// Finds dungeons by their ids, and tells when they run. An id is "D001" for a floor, "WKLY001"
/// for a weekly dungeon, "CLAN001" for one of the clans.
namespace DungeonHelper {

inline constexpr std::string_view DUNGEON_PREFIX = "D";
inline constexpr std::string_view WEEKLY_PREFIX = "WKLY";
inline constexpr std::string_view CLAN_PREFIX = "CLAN";

constexpr bool IsWeekly(std::string_view dungeonId) {
  return dungeonId.find(WEEKLY_PREFIX) != dungeonId.npos;
}
constexpr bool IsClan(std::string_view dungeonId) { return dungeonId.find(CLAN_PREFIX) != dungeonId.npos; }

// Null when there is none of that id
const Dungeon_Dungeon* GetDungeon(const Dungeon& content, std::string_view dungeonId);
const Dungeon_WeeklyDungeon* GetWeeklyDungeon(const Dungeon& content, std::string_view weeklyDungeonId);
const Dungeon_ClanDungeon* GetClanDungeon(const Dungeon& content, std::string_view clanDungeonId);
/// A weekly one or one of the clans.
const Dungeon_WeeklyDungeon* GetDatedDungeon(const Dungeon& content, std::string_view dungeonId);

/// Also for ids beyond the named places; clan dungeons follow from 10001 on.
DungeonStageType GetDungeonStageType(std::string_view dungeonId);
/// The same as a number; 1 for no id.
int GetDungeonStageUniqueIndex(std::string_view dungeonId);
/// The dungeon's place among those of its kind, from 0.
int GetDungeonStageIndex(std::string_view dungeonId);
/// The number in an id after its prefix.
int GetNumber(std::string_view id, std::string_view prefix);
/// "WKLY007" for that prefix and 7.
std::string MakeId(std::string_view prefix, int number);

/// The index of the last level.
int GetMaxDungeonLevel(const Dungeon_Dungeon* dungeon);
/// The one reward of a level, or none.
std::span<const MailReward> GetLevelRewards(const Dungeon_Dungeon* dungeon, int dungeonLevel);

// What a clear brings, or none for an id of another kind
std::span<const MailReward> GetDungeonCurrentRewards(const Dungeon& content, std::string_view dungeonId);
std::span<const MailReward> GetWeeklyDungeonRewards(const Dungeon& content, std::string_view weeklyDungeonId);

/// How long after its end a dated dungeon still gives what it owes.
inline constexpr int kSecondsToClaim = 604'800;
// Where a dated dungeon stands. One that does not exist counts as expired.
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
