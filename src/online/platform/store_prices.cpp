#include "online/platform/store_prices.h"

#include "engine/world.h"

namespace Viza::StorePrices {

static const PerWorld<Catalogue> s_catalogue;

std::optional<StorePrice> Find(std::string_view productId) {
  return s_catalogue.Get() ? s_catalogue.Get()(productId) : std::nullopt;
}

void SetCatalogue(Catalogue catalogue) { s_catalogue.Get() = std::move(catalogue); }

}  // namespace Viza::StorePrices
