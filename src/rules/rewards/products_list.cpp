#include "rules/rewards/products_list.h"

#include <algorithm>

#include "engine/format.h"

namespace Viza::ProductsList {

const std::array<Diamond, 6> diamonds{{
    {{"dm.diamonds80", "200 다이아몬드", "KRW", 2500}, 200, 0.32f},
    {{"dm.diamonds500", "500 다이아몬드", "KRW", 5900}, 500, 0.85f},
    {{"dm.diamonds1200", "1200 다이아몬드", "KRW", 12000}, 1200, 1.0f},
    {{"dm.diamonds2500", "2500 다이아몬드", "KRW", 25000}, 2500, 1.0f},
    {{"dm.diamonds6500", "6500 다이아몬드", "KRW", 65000}, 6500, 1.0f},
    {{"dm.diamonds14000", "14000 다이아몬드", "KRW", 119000, "saleoff"}, 14000, 1.17f},
}};

const std::array<Premium, 1> premiums{{{{"dm.premium.quoripass", "시즌 패스", "KRW", 5900}}}};

const std::array<Limited, 10> limiteds{{
    {{"dm.limited.pack1200", "Limited Package I", "KRW", 1200}},
    {{"dm.limited.pack5900", "Limited Package II", "KRW", 5900}},
    {{"dm.limited.pack12000", "Limited Package III", "KRW", 12000}},
    {{"dm.limited.pack25000", "Limited Package IV", "KRW", 25000}},
    {{"dm.limited.pack50000", "Limited Package V", "KRW", 50000}},
    {{"dm.limited.pack100000", "Limited Package VI", "KRW", 100000}},
    {{"dm.limited.legend5900", "Limited Package", "KRW", 5900}},
    {{"dm.limited.lshop01", "Limited Legend Shop I", "KRW", 15000}},
    {{"dm.limited.lshop03", "Limited Legend Shop II", "KRW", 30000}},
    {{"dm.limited.lshop07", "Limited Legend Shop III", "KRW", 79000}},
}};

namespace {

constexpr std::array<std::pair<std::string_view, std::string_view>, 6> currencySymbols{
    {{"USD", "$"}, {"EUR", "€"}, {"GBP", "£"}, {"JPY", "¥"}, {"KRW", "₩"}, {"VND", "₫"}}};

template <class Kind, std::size_t N>
const Kind* Find(const std::array<Kind, N>& products, std::string_view id) {
  const auto found = std::ranges::find(products, id, &Product::id);
  return found == products.end() ? nullptr : &*found;
}

}  // namespace

std::vector<const Product*> all() {
  std::vector<const Product*> products;
  for (const Product& product : diamonds) products.push_back(&product);
  for (const Product& product : premiums) products.push_back(&product);
  for (const Product& product : limiteds) products.push_back(&product);
  return products;
}

const Diamond* GetDiamond(std::string_view id) { return Find(diamonds, id); }
const Premium* GetPremium(std::string_view id) { return Find(premiums, id); }
const Limited* GetLimited(std::string_view id) { return Find(limiteds, id); }

const Product* GetProduct(std::string_view id) {
  for (const Product* product : all())
    if (product->id == id) return product;
  return nullptr;
}

std::string GetCurrencyPrice(std::string_view currency, float amount) {
  for (const auto& [code, symbol] : currencySymbols)
    if (code == currency) return Format("{0}{1}", symbol, amount);
  return Format("{0} {1}", currency, amount);
}

}  // namespace Viza::ProductsList
