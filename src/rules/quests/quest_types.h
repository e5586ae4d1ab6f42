#pragma once
#include "engine/describe.h"

namespace Viza {

/// The goals of quests, seven-day missions and achievements, and the counters of the player's progress. Their
/// enumerators are in rules/quests/quest_kinds.h. Include it only where they are needed, so that a new
/// enumerator recompiles few files.
enum class QuestType;
enum class NewQuestType;
enum class SevenDaysMissionType;
enum class AchievementType;
enum class ProgressType;

DEFINE_ENUM(NewQuestFrequencyType, Daily, Weekly)

}  // namespace Viza

DECLARE_JSON_ENUM(Viza::QuestType)
DECLARE_JSON_ENUM(Viza::NewQuestType)
DECLARE_JSON_ENUM(Viza::SevenDaysMissionType)
DECLARE_JSON_ENUM(Viza::AchievementType)
DECLARE_JSON_ENUM(Viza::ProgressType)
