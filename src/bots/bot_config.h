#pragma once
#include <filesystem>
#include <memory>
#include <string>
#include <vector>

#include "bots/bot_strategy.h"
#include "engine/ordered_map.h"
#include "rules/bots/alg_bot_deck.h"

namespace Viza {

/// The configuration of one bot.
struct BotData {
  std::string region;           // where it looks for opponents
  std::string initialNickName;  // the nickname that its account should get
  BotStrategy strategy;
};
BOOST_DESCRIBE_STRUCT(BotData, (), (region, initialNickName, strategy))

/// The bots' configuration file.
struct BotConfig {
  std::string version, revision;
  std::string nickNamesFile;
  OrderedMap<std::string, BotData> data;  // the key is the bot's id
};
BOOST_DESCRIBE_STRUCT(BotConfig, (), (version, revision, nickNamesFile, data))

/// The files that define how a bot plays. Names with a "/" are paths relative to `folder`. Other files are in
/// `folder` or in assets/content/bots/.
struct BotFiles {
  std::string id = "0";  // the bot's id
  std::string config = "default-config.json", decks = "botDecks.json";
  std::filesystem::path folder = {};
};

/// The configuration, nicknames and decks that a bot uses.
struct BotContent {
  BotConfig config;
  std::vector<std::string> nickNames;
  std::vector<AlgBotDeck> botDecks;
  BotData botData;  // data of the requested bot

  /// Throws an exception if a file is missing or damaged, or doesn't contain the bot.
  static std::shared_ptr<const BotContent> Read(const BotFiles& files = {});
};

}  // namespace Viza
