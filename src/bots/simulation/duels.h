#pragma once
#include <array>
#include <cstdint>
#include <functional>
#include <optional>
#include <vector>

#include "bots/simulation/simulated_battle.h"

namespace Viza {

/// What is kept of a simulated duel.
struct DuelReport {
  struct Side {
    KingTowerType king{};
    std::array<VizaType, 5> towers{};
    std::array<std::int64_t, 5> damage{};
    std::string seat;    // first or second, and its version
    std::string player;  // as for SimulatedSide
  };
  std::array<Side, 2> sides;
  std::optional<std::size_t> winner;  // none: a draw, or it did not end
  bool isDraw = false;
  int seconds = 0, wave = 0;
  int longestRest = 0;  // of a bot
};

/// Makes the sides of a duel from its seed alone, so that it does not matter who plays it when.
using MakeSides = std::function<std::array<SimulatedSide, 2>(std::int32_t seed)>;

/// Plays many duels in several threads at once, each with a seed of its own that comes from the rules' seed.
/// `progress` hears now and then, in the caller's thread, how many are over. Play data, if wished, lies in
/// the folder that the rules name, in a file for each duel, called by its seed.
std::vector<DuelReport> PlayDuels(int count, const SimulatedBattle::Rules& rules, int threads,
                                  const MakeSides& makeSides, const std::function<void(int done)>& progress);

/// How often players, kings, towers and decks have beaten others, how long it took, and who did the damage.
std::string TableOf(const std::vector<DuelReport>& duels);

}  // namespace Viza
