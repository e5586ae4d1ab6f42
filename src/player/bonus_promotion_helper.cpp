#include "player/bonus_promotion_helper.h"

#include <algorithm>

#include "player/player_data.h"
#include "rules/rewards/products_list.h"

namespace Viza::BonusPromotionHelper {

bool IsOnePlusOne(std::string_view productId) {
  const auto& promotion = PlayerData::instance().bonus_promotion;
  return promotion && std::ranges::any_of(promotion->onePlusOne, [&](const BonusPromotion& product) {
           return product.productId == productId && !product.used;
         });
}

bool IsBonusPromotion() {
  return std::ranges::any_of(ProductsList::diamonds,
                             [](const ProductsList::Diamond& pack) { return IsOnePlusOne(pack.id); });
}

}  // namespace Viza::BonusPromotionHelper
