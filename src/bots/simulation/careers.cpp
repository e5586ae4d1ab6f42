#include "bots/simulation/careers.h"

#include <algorithm>
#include <array>

#include "bots/simulation/duels.h"
#include "bots/simulation/run_in_threads.h"
#include "bots/simulation/simulated_sides.h"
#include "engine/format.h"
#include "records/results/game_result_rewards.h"
#include "rules/battles/game_result_information.h"
#include "rules/title_data_constants.h"

namespace Viza {

namespace {

struct Game {
  BattleOutcome outcome{};
  int trophy = 0, streak = 0, seconds = 0, wave = 0;  // `trophy` and `streak` are the values after the game
};

/// The last game of each line in the table. The lines are for games 1 to 5, 6 to 15, and so on.
constexpr std::array kLastGamesOfRows{5, 15, 30, 60, 100, 150, 250, 400, 1'000};

template <class Value>
int Percentile(std::vector<Game> games, Value value, std::size_t percent = 50) {
  std::ranges::sort(games, {}, value);
  return games[(games.size() - 1) * percent / 100].*value;
}

std::string FormatRow(int first, int last, const std::vector<Game>& games) {
  const auto share = [&](auto holds) {
    return std::ranges::count_if(games, holds) * 100 / std::ssize(games);
  };
  return Format(
      "{0} to {1}: {2} % won, {3} % drawn, trophies {4}, {5} · {6} · {7} s, wave 3 or later {8} %, best "
      "streak {9}\n",
      first, last, share([](const Game& game) { return game.outcome == BattleOutcome::Won; }),
      share([](const Game& game) { return game.outcome == BattleOutcome::Draw; }),
      Percentile(games, &Game::trophy), Percentile(games, &Game::seconds, 10),
      Percentile(games, &Game::seconds), Percentile(games, &Game::seconds, 90),
      share([](const Game& game) { return game.wave >= 3; }), Percentile(games, &Game::streak, 100));
}

}  // namespace

static std::vector<Game> PlayCareer(const Careers& careers, int number,
                                    const std::vector<AlgBotDeck>& botDecks) {
  const ConstantsGeneral general{.wst = true};
  std::vector<Game> played;
  Game current;
  for (int game = 0; game < careers.games; ++game) {
    const auto sides = [&](std::int32_t seed) {
      return PickPersonAndBot(current.trophy, current.streak, careers.personStrategy, botDecks, seed);
    };
    const std::int32_t seed = SeedOfGame(careers.seed, number * careers.games + game);
    const DuelReport duel = PlayDuels(1, {.seed = seed}, 1, sides, {}).front();
    GameResultInformation result;
    result.gameMode = GameMode::Battle;
    result.isWin = duel.winner == 0u;
    result.isDraw = !duel.winner;
    result.winnerTrophy = result.loserTrophy = current.trophy;
    const GameResultRewards rewards =
        GetGameResultRewards(result, {.winStreak = current.streak, .battleTrophy = current.trophy}, general);
    current = {.outcome = rewards.history.Outcome(),
               .trophy = current.trophy + rewards.history.trophyDiff,
               .streak = rewards.winStreak,
               .seconds = duel.seconds,
               .wave = duel.wave};
    played.push_back(current);
  }
  return played;
}

std::string Careers::Simulate(const std::vector<AlgBotDeck>& botDecks,
                              const std::function<void(int done)>& progress) const {
  std::vector<std::vector<Game>> careers(static_cast<std::size_t>(people));
  RunInThreads(
      people, threads,
      [&](int number) { careers[static_cast<std::size_t>(number)] = PlayCareer(*this, number, botDecks); },
      progress);
  std::string text = "Games: results, median trophies, length (percentiles 10, 50 and 90)\n";
  int first = 0;
  for (const int lastGame : kLastGamesOfRows) {
    const int last = std::min(lastGame, games);
    if (first >= last) break;
    std::vector<Game> gamesOfRow;
    for (const std::vector<Game>& career : careers)
      gamesOfRow.insert(gamesOfRow.end(), career.begin() + first, career.begin() + last);
    text += FormatRow(first + 1, last, gamesOfRow);
    first = last;
  }
  return text;
}

}  // namespace Viza
