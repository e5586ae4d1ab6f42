#pragma once
#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "bots/bot_strategy.h"
#include "rules/bots/alg_bot_deck.h"

namespace Viza {

/// Simulates people who start without trophies and play one duel after the other against bots. Their trophies
/// influence which bot they meet next. Their decks improve with their trophies.
struct Careers {
  BotStrategy personStrategy;
  int people = 60, games = 150;  // `games` is the number for each person
  std::int32_t seed = 1;
  int threads = 1;

  /// Returns a table of the results. Each line covers a range of games: 1 to 5, 6 to 15, and so on.
  std::string Simulate(const std::vector<AlgBotDeck>& botDecks,
                       const std::function<void(int done)>& progress) const;
};

}  // namespace Viza
