#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "records/dungeons/dungeon_facts.h"
#include "rules/dungeons/dungeon_helper.h"

namespace Viza::DungeonHelper {

// Why a dungeon is locked for a player with this trophy tier and critical damage
DungeonLockedReason GetLockedReason(std::string_view dungeonId, int tier, int cd, int& requiredTier,
                                    int& requiredCD, DungeonFacts facts);
DungeonLockedReason GetLockedReason(const PlayerData_Dungeon& player, const Dungeon_Dungeon* dungeon,
                                    int tier, int cd);
DungeonLockedReason GetLockedReason(const PlayerData_Dungeon& player, const Dungeon_WeeklyDungeon* dungeon,
                                    int tier, int cd, DateTime now = TimeHelper::UtcNow());

/// 0 for an unknown dungeon.
int GetFinalWaveForUI(std::string_view dungeonId, DungeonFacts facts);
/// From 1; 1 also for a dungeon outside of the chapters.
int GetDungeonChapter(std::string_view dungeonId, DungeonFacts facts);

/// The weekly dungeons to show: the last that ended, the one that runs, the next; each when there is one.
std::vector<const Dungeon_WeeklyDungeon*> GetProperWeekly(DungeonFacts facts);
// The dungeon that runs; while there is none, a stand-in without an end.
const Dungeon_WeeklyDungeon& GetCurrentWeekly(DungeonFacts facts);
const Dungeon_ClanDungeon& GetCurrentClan(DungeonFacts facts);

// Names. An unknown dungeon shows its id.
std::string GetDungeonName(int floorNum, int levelNum);
std::string GetDungeonName(const Dungeon_Dungeon* dungeon);
std::string GetDungeonName(std::string_view dungeonId, int dungeonLevel, DungeonFacts facts);
std::string_view GetWeeklyDungeonName(std::string_view dungeonId);
std::string_view GetClanDungeonName(std::string_view dungeonId);

}  // namespace Viza::DungeonHelper
