#pragma once
#include <memory>
#include <string>
#include <vector>

#include "bots/bot_strategy.h"
#include "engine/ordered_map.h"
#include "rules/bots/alg_bot_deck.h"

namespace Viza {

/// One bot of the configuration.
struct BotData {
  std::string region;           // where it looks for opponents
  std::string initialNickName;  // what its account is called
  BotStrategy strategy;
};
BOOST_DESCRIBE_STRUCT(BotData, (), (region, initialNickName, strategy))

/// The bots' configuration file.
struct BotConfig {
  std::string version, revision;
  std::string nickNamesFile;
  OrderedMap<std::string, BotData> data;  // by the bot's id
};
BOOST_DESCRIBE_STRUCT(BotConfig, (), (version, revision, nickNamesFile, data))

/// All that bots know before they meet anybody, as the files in assets/content/bots/ hold it.
struct BotKnowledge {
  BotConfig config;
  std::vector<std::string> nickNames;
  std::vector<AlgBotDeck> botDecks;
  BotData botData;  // of the bot whose id was asked for

  /// Throws when a file is missing or damaged, or does not know the bot.
  static std::shared_ptr<const BotKnowledge> Read(const std::string& id = "0",
                                                  const std::string& config = "default-config.json",
                                                  const std::string& decks = "botDecks.json");
};

}  // namespace Viza
