#pragma once
#include "engine/event.h"
#include "engine/world.h"

/// Keeps the badges of the daily and weekly quests up to date, while the battle page is there.
namespace Viza::QuestManager {

/// Something about these quests may have changed. Their badges follow afterwards.
inline const PerWorld<Event<>> LargeAdBoxQuestChanged, DailyQuestChanged, WeeklyQuestChanged;

void OnEnabled();
void OnDisabled();

// Each counts what can be claimed, once quests are open to the player and the server has sent some.
void CheckCompletedQuest();
void CheckCompletedQuestLargeAdBox();
void CheckCompletedDailyQuest();
void CheckCompletedWeeklyQuest();

}  // namespace Viza::QuestManager
