#pragma once
#include <array>
#include <string>
#include <string_view>
#include <vector>

namespace Viza {

/// The shop's products with prices in real money. Players can't buy them, because there is no app store.
namespace ProductsList {

struct Product {
  std::string_view id;
  std::string_view name;
  std::string_view currency;
  int price = 0;
  std::string_view extra = "";  // the name of a badge, such as "saleoff"; empty for none
};

struct Diamond : Product {
  int diamonds = 0;
  float valuable = 0;  // a rating of the value for money; 1 is normal
};
struct Premium : Product {};
struct Limited : Product {};

extern const std::array<Diamond, 6> diamonds;
extern const std::array<Premium, 1> premiums;
extern const std::array<Limited, 10> limiteds;

/// Every product: diamonds, the season pass, limited offers.
std::vector<const Product*> all();

// The product with this id, or null if there is none of this kind.
const Product* GetProduct(std::string_view id);
const Diamond* GetDiamond(std::string_view id);
const Premium* GetPremium(std::string_view id);
const Limited* GetLimited(std::string_view id);
inline bool IsValid(std::string_view id) { return GetProduct(id) != nullptr; }

/// The season pass.
inline const Premium& PassQuori() { return premiums.front(); }

/// Returns the price with the currency's symbol, such as "₩5900", or with its code, such as "CHF 4.5". The
/// shop uses CurrencyCodeMapper instead.
std::string GetCurrencyPrice(std::string_view currency, float amount);

}  // namespace ProductsList

/// The shop's offers of coins for diamonds, if the title data defines none.
namespace PredefinedShop {

struct Coin {
  int priceDiamonds = 0;
  int coins = 0;
};
inline constexpr std::array coins{Coin{25, 1000}, Coin{200, 10000}, Coin{1900, 100000}};

}  // namespace PredefinedShop

}  // namespace Viza
