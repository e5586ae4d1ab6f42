#include "bots/simulation/dungeon_trials.h"

#include <algorithm>
#include <cmath>
#include <span>

#include "battle/core/battle.h"
#include "bots/simulation/run_in_threads.h"
#include "bots/simulation/simulated_sides.h"
#include "engine/format.h"
#include "rules/constants/board.h"

namespace Viza {

static constexpr int kMaxGameSeconds = 3'600;

namespace {
struct TrialResult {
  bool hasWon = false;
  int wave = 0;
  double partnerDamageFraction = 0;  // the partner's share of the damage, from 0 to 1
};
}  // namespace

static double DamageOf(const Player& side) {
  double damage = 0;
  for (int slot = 0; slot < Constants::handVizaCount; ++slot)
    damage += static_cast<double>(side.HandDamageDealt.At(slot));
  return damage;
}

static TrialResult PlayTrial(const SimulatedBattle::Rules& rules, const std::array<SimulatedSide, 2>& sides) {
  SimulatedBattle game(rules, sides);
  const bool isOver = game.Play(kMaxGameSeconds);
  const World::Scope scope(game.GetWorld());
  const Battle& battle = game.Battle();
  const double own = DamageOf(battle.Player), partners = DamageOf(battle.Opponent);
  return {isOver && rules.mode == GameMode::Dungeon && battle.Player.HP > 0,
          battle.GSM->gameStateInfo.waveRound, partners / std::max(1.0, own + partners)};
}

/// Returns a summary such as "40 % (w 7) 31". It contains the percentage of games won, the median wave of the
/// lost games, and the partner's share of the damage in percent.
static std::string FormatTrialResults(std::span<const TrialResult> outcomes) {
  std::vector<int> lostWaves;  // the waves in which games were lost
  double share = 0;
  for (const TrialResult& one : outcomes) {
    if (!one.hasWon) lostWaves.push_back(one.wave);
    share += one.partnerDamageFraction;
  }
  std::ranges::sort(lostWaves);
  const std::size_t games = outcomes.size(), won = games - lostWaves.size();
  const std::string lost = lostWaves.empty() ? "" : Format(" (w {0})", lostWaves[lostWaves.size() / 2]);
  return Format("{0} %{1} {2}", won * 100 / games, lost,
                std::lround(share * 100 / static_cast<double>(games)));
}

std::string DungeonTrials::Simulate(const std::vector<AlgBotDeck>& botDecks,
                                    const std::function<void(int done)>& progress) const {
  const int columns = static_cast<int>(trophies.size());
  const int count = static_cast<int>(dungeons.size()) * columns * games;
  std::vector<TrialResult> outcomes(static_cast<std::size_t>(count));
  RunInThreads(
      count, threads,
      [&](int job) {
        const int game = job % games, cell = job / games;
        const auto& dungeon = dungeons[static_cast<std::size_t>(cell / columns)];
        const int trophy = trophies[static_cast<std::size_t>(cell % columns)];
        SimulatedBattle::Rules rules{.mode = GameMode::Dungeon,
                                     .dungeon = dungeon,
                                     .dungeonLevel = level,
                                     .seed = SeedOfGame(seed, game)};
        if (dungeon == "Coop") rules = {.mode = GameMode::Coop, .seed = rules.seed};
        outcomes[static_cast<std::size_t>(job)] = PlayTrial(
            rules, withFriend
                       ? PickTwoPersons(trophy, personStrategy, botDecks, rules.seed)
                       : PickPersonAndBot(trophy, 0, personStrategy, botDecks, rules.seed, rules.mode));
      },
      progress);

  constexpr std::size_t kColumnWidth = 16;
  const auto right = [=](const std::string& cell) {
    return std::string(kColumnWidth - std::min(kColumnWidth, cell.size()), ' ') + cell;
  };
  std::string text =
      "Games won, median wave of the lost games (w), and the partner's share of the damage in %\n"
      "Trophies";
  for (const int trophy : trophies) text += right(ToText(trophy));
  for (std::size_t cell = 0; cell < outcomes.size() / static_cast<std::size_t>(games); ++cell) {
    if (cell % trophies.size() == 0) {
      const std::string& name = dungeons[cell / trophies.size()];
      text += "\n" + name + std::string(8 - std::min<std::size_t>(8, name.size()), ' ');
    }
    const auto count = static_cast<std::size_t>(games);
    text += right(FormatTrialResults(std::span(outcomes).subspan(cell * count, count)));
  }
  return text + "\n";
}

}  // namespace Viza
