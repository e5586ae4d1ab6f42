#include "rules/quests/quest_kinds.h"

#include "engine/json_type.h"

DEFINE_JSON_ENUM(Viza::QuestType)
DEFINE_JSON_ENUM(Viza::NewQuestType)
DEFINE_JSON_ENUM(Viza::SevenDaysMissionType)
DEFINE_JSON_ENUM(Viza::AchievementType)
DEFINE_JSON_ENUM(Viza::ProgressType)
