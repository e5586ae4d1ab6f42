#pragma once
#include "engine/describe.h"

namespace Viza {

/// Declared without their values, so that a new value recompiles few files. Include
/// rules/rewards/reward_type.h or emoticon_types.h only where single values are needed.
enum class RewardType;
namespace Emoticon {
enum class Types;
}

DEFINE_ENUM(PriceType, Coin, Diamond, Free, CoopTicket, Ruby, PlatinumTicket)

/// The currencies that chests and daily deals can contain.
DEFINE_ENUM(CurrencyType, Coin, Diamond)

}  // namespace Viza

DECLARE_JSON_ENUM(Viza::RewardType)
DECLARE_JSON_ENUM(Viza::Emoticon::Types)
