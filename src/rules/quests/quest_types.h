#pragma once
#include "engine/describe.h"

namespace Viza {

/// The goals of quests, and the counters behind them. Only who speaks of single ones includes
/// rules/quests/quest_kinds.h, which names them: a new one then recompiles few files.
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
