#pragma once
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "rules/dungeons/dungeon_facts.h"
#include "rules/dungeons/dungeon_types.h"

namespace Viza {

struct Dungeon_ClanDungeon;
struct Dungeon_Dungeon;
struct Dungeon_WeeklyDungeon;
struct MailReward;

/// Finds dungeons by their ids, and tells whether they can be played. An id is "D001" for a floor, "WKLY001"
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

/// Also for ids beyond the named places; clan dungeons follow from 10001 on.
DungeonStageType GetDungeonStageType(std::string_view dungeonId);
/// The same as a number; 1 for no id.
int GetDungeonStageUniqueIndex(std::string_view dungeonId);
/// The dungeon's place among those of its kind, from 0.
int GetDungeonStageIndex(std::string_view dungeonId);
/// The number in an id after its prefix.
int GetNumber(std::string_view id, std::string_view prefix);

/// 0 for an unknown dungeon.
int GetFinalWaveForUI(std::string_view dungeonId, DungeonFacts facts = DungeonFacts::Current());
/// From 1; 1 also for a dungeon outside of the chapters.
int GetDungeonChapter(std::string_view dungeonId, DungeonFacts facts = DungeonFacts::Current());

/// The index of the last level.
int GetMaxDungeonLevel(const Dungeon_Dungeon* dungeon);
/// The one reward of a level, or none.
std::span<const MailReward> GetLevelRewards(const Dungeon_Dungeon* dungeon, int dungeonLevel);

// Why a dungeon is locked for a player with this trophy tier and critical damage
DungeonLockedReason GetLockedReason(std::string_view dungeonId, int tier, int cd, int& requiredTier,
                                    int& requiredCD, DungeonFacts facts = DungeonFacts::Current());
DungeonLockedReason GetLockedReason(const PlayerData_Dungeon& player, const Dungeon_Dungeon* dungeon,
                                    int tier, int cd);
DungeonLockedReason GetLockedReason(const PlayerData_Dungeon& player, const Dungeon_WeeklyDungeon* dungeon,
                                    int tier, int cd, DateTime now = TimeHelper::UtcNow());

// Where a dated dungeon stands. One that does not exist counts as expired.
bool IsPreparingWeeklyDungeon(const Dungeon_WeeklyDungeon* dungeon, DateTime now = TimeHelper::UtcNow());
bool IsProcessingWeeklyDungeon(const Dungeon_WeeklyDungeon* dungeon, DateTime now = TimeHelper::UtcNow());
bool IsExpiredWeeklyDungeon(const Dungeon_WeeklyDungeon* dungeon, int offsetSeconds,
                            DateTime now = TimeHelper::UtcNow());
bool IsPreparingClanDungeon(const Dungeon_ClanDungeon* dungeon, DateTime now = TimeHelper::UtcNow());
bool IsProcessingClanDungeon(const Dungeon_ClanDungeon* dungeon, DateTime now = TimeHelper::UtcNow());
bool IsExpiredClanDungeon(const Dungeon_ClanDungeon* dungeon, int offsetSeconds,
                          DateTime now = TimeHelper::UtcNow());

/// The weekly dungeons to show: the last that ended, the one that runs, the next; each when there is one.
std::vector<const Dungeon_WeeklyDungeon*> GetProperWeekly(DungeonFacts facts = DungeonFacts::Current());
// The dungeon that runs; while there is none, a stand-in without an end.
const Dungeon_WeeklyDungeon& GetCurrentWeekly(DungeonFacts facts = DungeonFacts::Current());
const Dungeon_ClanDungeon& GetCurrentClan(DungeonFacts facts = DungeonFacts::Current());

// Names. An unknown dungeon shows its id.
std::string GetDungeonName(int floorNum, int levelNum);
std::string GetDungeonName(const Dungeon_Dungeon* dungeon);
std::string GetDungeonName(std::string_view dungeonId, int dungeonLevel,
                           DungeonFacts facts = DungeonFacts::Current());
std::string_view GetWeeklyDungeonName(std::string_view dungeonId);
std::string_view GetClanDungeonName(std::string_view dungeonId);

}  // namespace DungeonHelper
}  // namespace Viza
