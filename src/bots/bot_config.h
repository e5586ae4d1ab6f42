#pragma once
#include <filesystem>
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

/// Where it stands how a bot plays: paths, or names of files in `folder`, or else in assets/content/bots/.
struct BotFiles {
  std::string id = "0";  // of the bot
  std::string config = "default-config.json", decks = "botDecks.json";
  std::filesystem::path folder = {};
};

/// All that bots know before they meet anybody.
struct BotKnowledge {
  BotConfig config;
  std::vector<std::string> nickNames;
  std::vector<AlgBotDeck> botDecks;
  BotData botData;  // of the bot whose id was asked for

  /// Throws when a file is missing or damaged, or does not know the bot.
  static std::shared_ptr<const BotKnowledge> Read(const BotFiles& files = {});
  static std::shared_ptr<const BotKnowledge> Read(const std::string& id, const std::string& config,
                                                  const std::string& decks = BotFiles().decks) {
    return Read({id, config, decks});
  }
};

}  // namespace Viza
