#pragma once
#include <string_view>

#include "rules/rewards/reward_type_helper.h"

namespace Viza {

/// The tooltips of currencies.
namespace RewardTypeExtensions {

// The tooltip's title and text in the current language; empty if the reward has no tooltip.
std::string_view ToName(RewardType type);
std::string_view ToDesc(RewardType type);

bool OpenableTooltip(RewardType type);

}  // namespace RewardTypeExtensions

}  // namespace Viza
