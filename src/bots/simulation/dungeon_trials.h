#pragma once
#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "bots/bot_strategy.h"
#include "rules/bots/alg_bot_deck.h"

namespace Viza {

/// Simulates how far players get in the dungeons with decks that are typical of their trophy count. Their
/// partner is a friend who plays like them, or the bot that replaces a missing partner.
struct DungeonTrials {
  BotStrategy personStrategy;
  bool withFriend = false;
  std::vector<std::string> dungeons;  // "Coop" is a co-op game, which has no last wave
  std::vector<int> trophies;
  int level = 0;   // level of the dungeons
  int games = 20;  // number of games for each dungeon and trophy count
  std::int32_t seed = 1;
  int threads = 1;

  /// Returns a table with a line for each dungeon and a column for each trophy count. Each cell contains the
  /// percentage of games won, the median wave of the lost games, if any, and the partner's percentage of the
  /// damage.
  std::string Simulate(const std::vector<AlgBotDeck>& botDecks,
                       const std::function<void(int done)>& progress) const;
};

}  // namespace Viza
