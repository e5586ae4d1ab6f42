#include "player/bonus_promotion_helper.h"

#include <algorithm>

#include "player/player_data.h"

namespace Viza::BonusPromotionHelper {

bool IsOnePlusOne(std::string_view productId) {
  const auto& promotion = PlayerData::instance().bonus_promotion;
  return promotion && std::ranges::any_of(promotion->onePlusOne, [&](const BonusPromotion& product) {
           return product.productId == productId && !product.used;
         });
}

}  // namespace Viza::BonusPromotionHelper
