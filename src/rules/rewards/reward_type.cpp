#include "rules/rewards/reward_type.h"

#include "engine/json_type.h"
#include "rules/rewards/emoticon_types.h"

DEFINE_JSON_ENUM(Viza::RewardType)
DEFINE_JSON_ENUM(Viza::Emoticon::Types)
