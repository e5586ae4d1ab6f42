#pragma once
#include <string_view>

/// Products that give their contents twice when the current player buys them for the first time.
namespace Viza::BonusPromotionHelper {

bool IsOnePlusOne(std::string_view productId);
/// Whether any pack of diamonds does.
bool IsBonusPromotion();

}  // namespace Viza::BonusPromotionHelper
