#pragma once
#include <algorithm>
#include <array>

#include "rules/rewards/reward_types.h"

namespace Viza {

namespace Emoticon {

DEFINE_ENUM(Types, emo_1, emo_2, emo_3, emo_4, emo_5, emo_6, emo_7, emo_8, emo_9, emo_10, emo_11, emo_12,
            emo_13, emo_14, emo_15, emo_16, emo_17, emo_18, emo_19, emo_20, emo_21, emo_22, emo_23, emo_24,
            emo_25, emo_26, emo_27, emo_28, girl_1, girl_2, girl_3, girl_4, girl_5, sheep_1, sheep_2, sheep_3,
            sheep_4, sheep_5, meow_coffee, halloween_emo1, halloween_emo2, halloween_emo3, halloween_emo4,
            halloween_emo5)

/// Owned by all players. The account's record of owned emoticons doesn't contain them.
inline constexpr std::array Builtin{Types::emo_1, Types::emo_2, Types::emo_3, Types::emo_4, Types::emo_5,
                                    Types::emo_6, Types::emo_7, Types::emo_8, Types::emo_9, Types::emo_10};

/// Not for sale. The player's list of missing emoticons doesn't contain them.
inline constexpr std::array NonSales{Types::meow_coffee, Types::halloween_emo2};

}  // namespace Emoticon

namespace EmoticonExtensions {

constexpr bool IsBuiltin(Emoticon::Types kind) { return std::ranges::count(Emoticon::Builtin, kind) > 0; }
constexpr bool IsNonSales(Emoticon::Types kind) { return std::ranges::count(Emoticon::NonSales, kind) > 0; }

}  // namespace EmoticonExtensions

}  // namespace Viza
