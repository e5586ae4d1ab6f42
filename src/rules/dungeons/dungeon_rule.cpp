/*
 * Computes the tickets for the waves reached, and the crowns for a completed game.
 */
#include "rules/dungeons/dungeon_rule.h"

#include <algorithm>
#include <cmath>

namespace Viza::DungeonRule {

int wonTicket(int wave, int finalWave, bool) {
  constexpr float DUNGEON_TICKET_WAVEGROUP = 5;
  constexpr double DUNGEON_TICKET_FACTOR = 5.0;
  int tickets = 0;
  for (int i = 1; i <= std::min(wave, finalWave); ++i) {
    const double group = std::ceil(static_cast<float>(i) / DUNGEON_TICKET_WAVEGROUP);
    // Waves 1 to 5 give 1 ticket each, as log10(1) is 0. Waves 6 to 10 give 5 * 0.301 + 1 = 2.5,
    // cut to 2.
    tickets += static_cast<int>(DUNGEON_TICKET_FACTOR * std::log10(group) + 1);
  }
  return tickets;
}

int earnedCrown(int winnerHP, int loserHP, bool isSurrender) {
  constexpr int MAX_CROWN = 3;
  return isCompleted(winnerHP, loserHP, isSurrender) ? MAX_CROWN : 0;
}

bool isCompleted(int winnerHP, int loserHP, bool isSurrender) {
  return !isSurrender && (winnerHP > 0 || loserHP > 0);
}

}  // namespace Viza::DungeonRule
