#pragma once
#include <string>
#include <string_view>

/// Writes prices as people who pay in that currency read them.
namespace Viza::CurrencyCodeMapper {

/// The price times the factor: "₩5,900", "29,94 €". Throws std::out_of_range for an unknown ISO code.
std::string GetLocalizedPrice(std::string_view code, double price, int factor = 1);

/// What the store asks for a product, times the factor; empty when it doesn't know the product.
std::string GetStorePrice(std::string_view productId, int factor = 1);

}  // namespace Viza::CurrencyCodeMapper
