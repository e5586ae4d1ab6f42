#include "online/platform/store_prices.h"

#include "engine/world.h"

namespace Viza::StorePrices {

static const PerWorld<PriceLookup> s_priceLookup;

std::optional<StorePrice> Find(std::string_view productId) {
  return s_priceLookup.Get() ? s_priceLookup.Get()(productId) : std::nullopt;
}

void SetPriceLookup(PriceLookup catalogue) { s_priceLookup.Get() = std::move(catalogue); }

}  // namespace Viza::StorePrices
