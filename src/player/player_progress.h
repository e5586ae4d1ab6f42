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

// How far the signed-in player is. The helpers below this floor work it out for anybody.

/// What the answers about dungeons rest on, now.
DungeonFacts CurrentDungeons();
/// A floor's name, or that of another dungeon; empty for unknown ones.
std::string TitleOfDungeon(std::string_view id, int level = 0);
QuestFacts CurrentQuestFacts();
/// Whether a season runs, for a player whose data is ready.
bool IsSeasonOngoing();

namespace QuestHelper {

std::int64_t GetMainQuestProgress(const QuestBase& quest);
bool IsMainQuestGoalSatisfied(const MainQuest& quest);
/// Null when all are done.
const MainQuest* GetCurrentMainQuest();
/// Whether nothing was done yet for the current quest.
bool IsCurrentMainQuestAtStartingPoint();

}  // namespace QuestHelper

namespace AttendanceHelper {
/// Of the calendar that is shown.
std::string_view GetAttendanceTitle();
}  // namespace AttendanceHelper

namespace GameModeHelper {
bool IsFullRewardQuorinChestTicket();
}

}  // namespace Viza
