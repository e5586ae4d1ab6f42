#pragma once
#include "engine/event.h"
#include "engine/world.h"

/// While the lobby's battle page is enabled, updates the badges of the daily quests, the weekly quests and
/// the reward box for advertisements.
namespace Viza::QuestManager {

/// Raised when the quests may have changed, just before their badges are updated.
inline const PerWorld<Event<>> LargeAdBoxQuestChanged, DailyQuestChanged, WeeklyQuestChanged;

void OnEnabled();
void OnDisabled();

// Updates the badges for rewards that can be claimed. Does nothing while quests are sealed or not loaded yet.
void CheckCompletedQuest();
void CheckCompletedQuestLargeAdBox();
void CheckCompletedDailyQuest();
void CheckCompletedWeeklyQuest();

}  // namespace Viza::QuestManager
