#pragma once
#include <cstdint>
#include <string>
#include <string_view>

#include "records/dungeons/dungeon_facts.h"
#include "records/quests/attendance_helper.h"
#include "records/quests/quest_facts.h"
#include "records/quests/quest_helper.h"

namespace Viza {

struct MainQuest;

// Functions for the signed-in player. The helpers in records/ and rules/ work for any player.

/// Returns the dungeons' content, the player's dungeon record and the current time, for the functions of
/// DungeonHelper.
DungeonFacts CurrentDungeonFacts();
/// Returns the displayed name of a dungeon of any kind. May be empty if the id is unknown.
std::string TitleOfDungeon(std::string_view id, int level = 0);
QuestFacts CurrentQuestFacts();
/// Whether a season is running. False until the player's data has been loaded.
bool IsSeasonOngoing();

namespace QuestHelper {

std::int64_t GetMainQuestProgress(const QuestBase& quest);
bool IsMainQuestGoalSatisfied(const MainQuest& quest);
/// Returns the main quest that the player has to complete next, or null if all are completed.
const MainQuest* GetCurrentMainQuest();
/// Whether the player has made no progress in the current quest yet. Always false for quests that don't count
/// a ProgressType.
bool IsCurrentMainQuestAtStartingPoint();

}  // namespace QuestHelper

namespace AttendanceHelper {
/// The title of the displayed calendar of daily rewards.
std::string_view GetAttendanceTitle();
}  // namespace AttendanceHelper

namespace GameModeHelper {
bool IsFullRewardQuorinChestTicket();
}

}  // namespace Viza
