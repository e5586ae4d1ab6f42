/*
 * Builds a rank such as "21st" from a pattern, the number and a suffix chosen by its last two
 * digits; ranks below 1 give "-".
 */
#include "texts/ranking.h"

#include "engine/format.h"

namespace Viza {

std::string Texts::GetOridinalRank(std::int32_t rank) {
  if (rank < 1) return "-";
  const std::string_view suffix = [rank] {
    const int digit = rank / 10 % 10 == 1 ? 0 : rank % 10;  // "111th", not "111st"
    // 22 takes rankX2nd, while 2 has its own text and 12 takes rankOther.
    if (rank > 20 && digit >= 1 && digit <= 3)
      return digit == 1 ? rankX1st() : digit == 2 ? rankX2nd() : rankX3rd();
    return rank == 1 ? rank1st() : rank == 2 ? rank2nd() : rank == 3 ? rank3rd() : rankOther();
  }();
  return Format(rankOrdinal(), rank, suffix);
}

}  // namespace Viza
