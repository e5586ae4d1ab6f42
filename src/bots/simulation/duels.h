#pragma once
#include <array>
#include <cstdint>
#include <filesystem>
#include <functional>
#include <optional>
#include <vector>

#include "bots/simulation/simulated_battle.h"

namespace Viza {

struct DuelReport {
  struct Side {
    KingTowerType king{};
    std::array<VizaType, 5> towers{};
    std::array<std::int64_t, 5> damage{};
    // "first" or "second", followed by the side's `version` if it has one
    std::string seat;
    std::string playerKey;  // see SimulatedSide
  };
  std::array<Side, 2> sides;
  std::optional<std::size_t> winner;  // empty after a draw, or if the duel didn't end
  bool isDraw = false;
  int seconds = 0, wave = 0;
};

/// Creates the two sides of a duel. Called from several threads, so the result must depend only on the seed.
using SidesFactory = std::function<std::array<SimulatedSide, 2>(std::int32_t seed)>;

/// Plays many duels in several threads. Each duel has its own seed, which is derived from the one in `rules`.
/// `progress` is called regularly in the caller's thread with the number of finished duels. Unless
/// `playDataFolder` is empty, each duel writes its play data to a file there, named after its seed.
std::vector<DuelReport> PlayDuels(int count, const SimulatedBattle::Rules& rules, int threads,
                                  const SidesFactory& createSides,
                                  const std::function<void(int done)>& progress,
                                  const std::filesystem::path& playDataFolder = {});

/// Returns a report as text, with tables of win rates.
std::string FormatReport(const std::vector<DuelReport>& duels);

}  // namespace Viza
