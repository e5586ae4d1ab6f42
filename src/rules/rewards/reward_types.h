#pragma once
#include "engine/describe.h"

namespace Viza {

/// What can be won or bought. Only who speaks of single kinds includes rules/rewards/reward_type.h, or
/// emoticon_types.h beside it, which name them: a new one then recompiles few files.
enum class RewardType;
namespace Emoticon {
enum class Types;
}

DEFINE_ENUM(PriceType, Coin, Diamond, Free, CoopTicket, Ruby, PlatinumTicket)

/// The currencies that a chest can hold.
DEFINE_ENUM(CurrencyType, Coin, Diamond)

}  // namespace Viza

DECLARE_JSON_ENUM(Viza::RewardType)
DECLARE_JSON_ENUM(Viza::Emoticon::Types)
