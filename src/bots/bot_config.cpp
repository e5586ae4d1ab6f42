#include "bots/bot_config.h"

#include <stdexcept>

#include "engine/device/assets.h"
#include "engine/device/whole_file.h"
#include "engine/strict_json.h"

namespace Viza {

/// A path, or the name of one of the game's own files.
static std::string ReadFile(const std::string& name) {
  const bool isPath = name.find('/') != name.npos;
  const auto text = isPath ? ReadWholeFile(name) : ReadAsset("content/bots/" + name);
  if (!text) throw std::runtime_error("Fail To Load Config: there is no " + name);
  return *text;
}

template <class T>
static T ReadStrictly(const std::string& name) {
  return Engine::ReadStrictly<T>(ReadFile(name), "Fail To Load Config: " + name);
}

/// Whoever runs bots also keeps in it what only his own tools need.
static BotConfig ReadConfig(const std::string& name) {
  std::string problem;
  auto config = ReadJson<BotConfig>(ReadFile(name), &problem);
  if (!config) throw std::runtime_error("Fail To Load Config: " + name + ": " + problem);
  return std::move(*config);
}

std::shared_ptr<const BotKnowledge> BotKnowledge::Read(const std::string& id, const std::string& config,
                                                       const std::string& decks) {
  auto read = std::make_shared<BotKnowledge>();
  read->botDecks = ReadStrictly<std::vector<AlgBotDeck>>(decks);
  read->config = ReadConfig(config);
  const BotData* bot = read->config.data.Find(id);
  if (!bot) throw std::runtime_error("Fail To Load Config: " + config + " has no bot " + id);
  read->botData = *bot;
  read->nickNames = ReadStrictly<std::vector<std::string>>(read->config.nickNamesFile);
  if (read->nickNames.empty()) throw std::runtime_error("Fail To Load Config: there are no names for bots");
  return read;
}

}  // namespace Viza
