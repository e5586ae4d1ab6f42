#pragma once
#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "bots/bot_strategy.h"
#include "rules/bots/alg_bot_deck.h"

namespace Viza {

/// How far players get in the dungeons with the decks that people have at some trophy counts.
/// Beside them stands the bot that comes when nobody else does, or a friend who plays as they do.
struct DungeonTrials {
  BotStrategy person;
  bool withFriend = false;
  std::vector<std::string> dungeons;  // "Coop" is the game that has no last wave
  std::vector<int> trophies;
  int level = 0;   // of the dungeons
  int games = 20;  // of each
  std::int32_t seed = 1;
  int threads = 1;

  /// A line for each dungeon: percent of the games won, the wave that half of the lost ones reach, and the
  /// partner's percent of the damage.
  std::string Table(const std::vector<AlgBotDeck>& botDecks,
                    const std::function<void(int done)>& progress) const;
};

}  // namespace Viza
