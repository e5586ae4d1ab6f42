/*
 * Turns an amount into a price text by formatting it with "," and "." and then replacing these
 * with the separators of the currency's row in a table. Store prices take the same path once the
 * product is found.
 */
#include "core/prices/currency_code_mapper.h"

#include <algorithm>
#include <stdexcept>

#include "engine/format.h"
#include "online/platform/store_prices.h"

namespace Viza {
namespace {

struct Currency {
  std::string_view code, sign;
  bool isSignLast;
  int decimals;
  // These are texts and not single chars, because the non-breaking space takes two bytes in UTF-8.
  std::string_view thousands, point;
};

constexpr std::string_view kNonBreakingSpace = "\u00A0";

constexpr Currency kCurrencies[] = {
    {"USD", "$", false, 2, ",", "."},
    {"EUR", "€", true, 2, ".", ","},
    {"GBP", "£", false, 2, ",", "."},
    {"JPY", "¥", false, 0, ",", "."},
    {"KRW", "₩", false, 0, ",", "."},
    {"VND", "₫", true, 0, ".", ","},
    {"CNY", "¥", false, 2, ",", "."},
    {"TWD", "$", false, 2, ",", "."},
    {"HKD", "HK$", false, 2, ",", "."},
    {"BRL", "R$", false, 2, ".", ","},
    {"RUB", "₽", true, 2, kNonBreakingSpace, ","},
};

}  // namespace

std::string CurrencyCodeMapper::GetLocalizedPrice(std::string_view code, double price, int factor) {
  const auto* currency = std::ranges::find(kCurrencies, code, &Currency::code);
  if (currency == std::end(kCurrencies)) throw std::out_of_range("unknown currency " + std::string(code));
  std::string amount;
  // One pass over the characters lets "," and "." swap without replacing a separator twice: for
  // EUR, "1,234.50" becomes "1.234,50".
  for (const char c : ToText(price * factor, currency->decimals == 0 ? "N0" : "N2")) {
    if (c == ',')
      amount += currency->thousands;
    else if (c == '.')
      amount += currency->point;
    else
      amount += c;
  }
  if (currency->isSignLast) return (amount += kNonBreakingSpace) += currency->sign;
  return std::string(currency->sign) + amount;
}

// A product whose currency isn't in the table throws, unlike an unknown product.
std::string CurrencyCodeMapper::GetStorePrice(std::string_view productId, int factor) {
  const auto price = StorePrices::Find(productId);
  return price ? GetLocalizedPrice(price->currency, price->amount, factor) : std::string();
}

}  // namespace Viza
