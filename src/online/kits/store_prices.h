#pragma once
#include <functional>
#include <optional>
#include <string>
#include <string_view>

namespace Viza {

struct StorePrice {
  double amount = 0;
  std::string currency;  // its ISO code
};

/// What products cost in the store. Nothing is sold here, so the game's own catalogue answers.
namespace StorePrices {

/// Nothing when the store doesn't know the product.
std::optional<StorePrice> Find(std::string_view productId);

using Catalogue = std::function<std::optional<StorePrice>(std::string_view productId)>;
void SetCatalogue(Catalogue catalogue);

}  // namespace StorePrices
}  // namespace Viza
