/*
 * Combines a chest's fixed amount of a currency with its random entries, to tell whether and how
 * much of it the chest can give.
 */
#include "rules/rewards/chest.h"

#include <algorithm>

namespace Viza {

bool Chest::ContainsCurrency(int fixed, CurrencyType type) const {
  return fixed > 0 || std::ranges::any_of(currencies, [&](const ChestCurrency& entry) {
           return entry.currencyType == type && entry.amount > 0;
         });
}

std::array<int, 2> Chest::GetCurrencyRange(int fixed, CurrencyType type) const {
  int most = 0;
  for (const ChestCurrency& entry : currencies) {
    if (entry.currencyType != type) continue;
    // A certain entry fixes both ends. With 100 fixed coins, 50 at 100 percent gives 150 to 150,
    // while 50 at 30 percent gives 100 to 150.
    if (entry.p == 100) return {fixed + entry.amount, fixed + entry.amount};
    most = std::max(most, entry.amount);
  }
  return {fixed, fixed + most};
}

}  // namespace Viza
