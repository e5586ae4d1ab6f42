#pragma once
#include <string>
#include <string_view>

#include "records/dungeons/dungeon_facts.h"
#include "rules/dungeons/dungeon_helper.h"

namespace Viza::DungeonHelper {

// Return why a dungeon is locked for a player with this trophy tier and critical damage, or None.
DungeonLockedReason GetLockedReason(std::string_view dungeonId, int tier, int cd, int& requiredTier,
                                    int& requiredCD, DungeonFacts facts);
DungeonLockedReason GetLockedReason(const PlayerData_Dungeon& player, const Dungeon_Dungeon* dungeon,
                                    int tier, int cd);
DungeonLockedReason GetLockedReason(const PlayerData_Dungeon& player, const Dungeon_WeeklyDungeon* dungeon,
                                    int tier, int cd, DateTime now = TimeHelper::UtcNow());

/// The dungeon's last wave; 0 for an unknown dungeon.
int GetFinalWaveForUI(std::string_view dungeonId, DungeonFacts facts);
/// The number of the dungeon's chapter, counted from 1. Also 1 if the dungeon isn't in any chapter.
int GetDungeonChapter(std::string_view dungeonId, DungeonFacts facts);

// The running dungeon, or a default one if none is running.
const Dungeon_WeeklyDungeon& GetCurrentWeekly(DungeonFacts facts);
const Dungeon_ClanDungeon& GetCurrentClan(DungeonFacts facts);

// Display names. GetDungeonName returns `dungeonId` itself if the dungeon is unknown or `dungeonLevelEnv` is
// set.
std::string GetDungeonName(int floorNum, int levelNum);
std::string GetDungeonName(const Dungeon_Dungeon* dungeon);
std::string GetDungeonName(std::string_view dungeonId, int dungeonLevel, DungeonFacts facts);
std::string_view GetWeeklyDungeonName(std::string_view dungeonId);
std::string_view GetClanDungeonName(std::string_view dungeonId);

}  // namespace Viza::DungeonHelper
