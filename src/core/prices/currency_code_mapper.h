#pragma once
#include <string>
#include <string_view>

/// Formats prices in the usual way of their currency.
namespace Viza::CurrencyCodeMapper {

/// Returns the price times the factor, such as "₩5,900" or "29,94 €". Throws std::out_of_range for an unknown
/// ISO code.
std::string GetLocalizedPrice(std::string_view code, double price, int factor = 1);

/// The store's price of a product times the factor; empty if the store doesn't know the product.
std::string GetStorePrice(std::string_view productId, int factor = 1);

}  // namespace Viza::CurrencyCodeMapper
