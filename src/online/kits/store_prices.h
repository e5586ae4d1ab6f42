#pragma once
#include <functional>
#include <string>
#include <string_view>

namespace Viza::StorePrices {

/// What a product costs in the store, as its customers read it; empty when the store doesn't know it.
std::string PriceText(std::string_view productId);

/// Where the answers come from: here the game's own catalogue, since nothing is sold.
void SetCatalogue(std::function<std::string(std::string_view productId)> priceText);

}  // namespace Viza::StorePrices
