#pragma once
#include <functional>
#include <optional>
#include <string>
#include <string_view>

namespace Viza {

struct StorePrice {
  double amount = 0;
  std::string currency;  // ISO code, such as "USD"
};

/// The store's prices. As there is no real store, they come from the game's own product list.
namespace StorePrices {

/// Returns nothing if the store doesn't have the product.
std::optional<StorePrice> Find(std::string_view productId);

using PriceLookup = std::function<std::optional<StorePrice>(std::string_view productId)>;
void SetPriceLookup(PriceLookup catalogue);

}  // namespace StorePrices
}  // namespace Viza
