#pragma once
#include "engine/describe.h"

namespace Viza {

/// The goals of quests, seven-day missions and achievements, and the counters of the player's progress,
/// declared without their values. Include rules/quests/quest_kinds.h only where the values are needed, so
/// that a new value recompiles few files.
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
