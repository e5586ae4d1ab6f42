#include "bots/bot_config.h"

#include <stdexcept>

#include "engine/device/assets.h"
#include "engine/device/whole_file.h"
#include "engine/strict_json.h"

namespace Viza {

/// A path, or the name of one of the game's own files.
template <class T>
static T ReadFile(const std::string& name) {
  const bool isPath = name.find('/') != name.npos;
  const auto text = isPath ? ReadWholeFile(name) : ReadAsset("content/bots/" + name);
  if (!text) throw std::runtime_error("Fail To Load Config: there is no " + name);
  return ReadStrictly<T>(*text, "Fail To Load Config: " + name);
}

std::shared_ptr<const BotKnowledge> BotKnowledge::Read(const std::string& id, const std::string& config,
                                                       const std::string& decks) {
  auto read = std::make_shared<BotKnowledge>();
  read->botDecks = ReadFile<std::vector<AlgBotDeck>>(decks);
  read->config = ReadFile<BotConfig>(config);
  const BotData* bot = read->config.data.Find(id);
  if (!bot) throw std::runtime_error("Fail To Load Config: " + config + " has no bot " + id);
  read->botData = *bot;
  read->nickNames = ReadFile<std::vector<std::string>>(read->config.nickNamesFile);
  if (read->nickNames.empty()) throw std::runtime_error("Fail To Load Config: there are no names for bots");
  return read;
}

}  // namespace Viza
