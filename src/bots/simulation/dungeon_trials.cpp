#include "bots/simulation/dungeon_trials.h"

#include <algorithm>

#include "battle/core/battle.h"
#include "bots/simulation/run_in_threads.h"
#include "bots/simulation/simulated_hands.h"
#include "engine/format.h"

namespace Viza {

static constexpr int kLongestGame = 3'600;  // seconds

namespace {
struct Outcome {
  bool hasWon = false;
  int wave = 0;
};
}  // namespace

static Outcome Play(const std::string& dungeon, int level, const std::array<SimulatedSide, 2>& sides,
                    std::int32_t seed) {
  SimulatedBattle game({.mode = GameMode::Dungeon, .dungeon = dungeon, .dungeonLevel = level, .seed = seed},
                       sides);
  const bool isOver = game.Play(kLongestGame);
  const World::Scope scope(game.GetWorld());
  return {isOver && game.Battle().Player.HP > 0, game.Battle().GSM->gameStateInfo.waveRound};
}

std::string DungeonTrials::Table(const std::vector<AlgBotDeck>& botDecks,
                                 const std::function<void(int done)>& progress) const {
  const int columns = static_cast<int>(trophies.size());
  const int count = static_cast<int>(dungeons.size()) * columns * games;
  std::vector<Outcome> outcomes(static_cast<std::size_t>(count));
  RunInThreads(
      count, threads,
      [&](int job) {
        const int game = job % games, cell = job / games;
        const auto& dungeon = dungeons[static_cast<std::size_t>(cell / columns)];
        const int trophy = trophies[static_cast<std::size_t>(cell % columns)];
        outcomes[static_cast<std::size_t>(job)] =
            Play(dungeon, level, DrawPersonAndHelper(trophy, person, botDecks, seed + game), seed + game);
      },
      progress);

  std::string text = "Trophies";
  for (const int trophy : trophies)
    text += Format(" {0}{1}", std::string(12 - ToText(trophy).size(), ' '), trophy);
  for (std::size_t cell = 0; cell < outcomes.size() / static_cast<std::size_t>(games); ++cell) {
    if (cell % trophies.size() == 0) {
      const std::string& name = dungeons[cell / trophies.size()];
      text += "\n" + name + std::string(8 - std::min<std::size_t>(8, name.size()), ' ');
    }
    const auto first = outcomes.begin() + static_cast<std::ptrdiff_t>(cell) * games;
    std::vector<int> lostIn;  // the waves
    for (const Outcome& one : std::span(first, first + games))
      if (!one.hasWon) lostIn.push_back(one.wave);
    std::ranges::sort(lostIn);
    const int won = games - static_cast<int>(lostIn.size());
    const std::string lost = lostIn.empty() ? "" : Format(" (w {0})", lostIn[lostIn.size() / 2]);
    const std::string result = Format("{0} %{1}", won * 100 / games, lost);
    text += " " + std::string(12 - std::min<std::size_t>(12, result.size()), ' ') + result;
  }
  return text + "\n";
}

}  // namespace Viza
