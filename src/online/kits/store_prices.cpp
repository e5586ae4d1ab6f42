#include "online/kits/store_prices.h"

#include "engine/world.h"

namespace Viza::StorePrices {

static const PerWorld<std::function<std::string(std::string_view)>> s_catalogue;

std::string PriceText(std::string_view productId) {
  return s_catalogue.Get() ? s_catalogue.Get()(productId) : std::string();
}

void SetCatalogue(std::function<std::string(std::string_view)> priceText) {
  s_catalogue.Get() = std::move(priceText);
}

}  // namespace Viza::StorePrices
