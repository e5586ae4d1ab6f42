#include "rules/battles/coop_rule.h"

#include <algorithm>
#include <cmath>

#include "rules/rewards/garage.h"

namespace Viza::CoopRule {

namespace {

int GetTicketsOfWave(int wave) {
  if (wave < 40) return wave % 5 == 0 ? 5 : 1;
  if (wave <= 300)
    return wave % 2 == 1 ? 1 : static_cast<int>(std::sqrt(static_cast<float>(wave) * 0.05f)) + 5;
  if (wave <= 350) return wave % 2 == 1 ? 1 : 2;
  if (wave <= 400) return 1;
  return wave % (wave / 100 - 2) == 0 ? 1 : 0;
}

}  // namespace

int GetChestPriceInTickets(const Garage& garage, int count) {
  return count * garage.misc.cardChestPerCoopTicket;
}

int wonTicket(int wave) {
  int tickets = 1;
  for (int i = 1; i <= wave; ++i) tickets += GetTicketsOfWave(i);
  return tickets;
}

int earnedCrown(int wave) {
  constexpr int MAX_CROWN = 3;
  return std::min(wave / 10, MAX_CROWN);
}

}  // namespace Viza::CoopRule
