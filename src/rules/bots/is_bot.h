#pragma once
#include <algorithm>
#include <string_view>

#include "rules/constants/bots.h"

namespace Viza {

inline bool IsBot(std::string_view userId) { return std::ranges::count(Constants::botUserIds, userId) > 0; }

}  // namespace Viza
