#pragma once
#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "bots/bot_strategy.h"
#include "rules/bots/alg_bot_deck.h"

namespace Viza {

/// People who begin with nothing and play alone, one duel after the other: each result decides whom they meet
/// next. Their decks grow with their trophies.
struct Careers {
  BotStrategy person;
  int people = 60, games = 150;  // of each
  std::int32_t seed = 1;
  int threads = 1;

  /// A line for each stage of their careers.
  std::string Table(const std::vector<AlgBotDeck>& botDecks,
                    const std::function<void(int done)>& progress) const;
};

}  // namespace Viza
