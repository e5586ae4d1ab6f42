#pragma once
#include <string_view>

/// Packs of diamonds that currently contain twice the amount.
namespace Viza::BonusPromotionHelper {

bool IsOnePlusOne(std::string_view productId);
/// Whether any pack currently has this bonus.
bool IsBonusPromotion();

}  // namespace Viza::BonusPromotionHelper
