#include "bots/bot_config.h"

#include <stdexcept>

#include "engine/device/assets.h"
#include "engine/device/whole_file.h"
#include "engine/strict_json.h"

namespace Viza {

static std::string ReadFile(const BotFiles& files, const std::string& name) {
  const bool isPath = name.find('/') != name.npos;
  auto text = isPath || !files.folder.empty() ? ReadWholeFile(files.folder / name) : std::nullopt;
  if (!text && !isPath) text = ReadAsset("content/bots/" + name);
  if (!text) throw std::runtime_error("Fail To Load Config: can't read " + name);
  return *text;
}

template <class T>
static T ReadOrThrow(const BotFiles& files, const std::string& name) {
  return Engine::ReadStrictly<T>(ReadFile(files, name), "Fail To Load Config: " + name);
}

/// Reads the configuration file. Ignores unknown members.
static BotConfig ReadConfig(const BotFiles& files) {
  std::string problem;
  auto config = ReadJson<BotConfig>(ReadFile(files, files.config), &problem);
  if (!config) throw std::runtime_error("Fail To Load Config: " + files.config + ": " + problem);
  return std::move(*config);
}

std::shared_ptr<const BotContent> BotContent::Read(const BotFiles& files) {
  auto read = std::make_shared<BotContent>();
  read->botDecks = ReadOrThrow<std::vector<AlgBotDeck>>(files, files.decks);
  read->config = ReadConfig(files);
  const BotData* bot = read->config.data.Find(files.id);
  if (!bot) throw std::runtime_error("Fail To Load Config: " + files.config + " has no bot " + files.id);
  RequireKnownNames(bot->strategy,
                    "Fail To Load Config: " + files.config + ": data." + files.id + ".strategy");
  read->botData = *bot;
  read->nickNames = ReadOrThrow<std::vector<std::string>>(files, read->config.nickNamesFile);
  if (read->nickNames.empty())
    throw std::runtime_error("Fail To Load Config: " + read->config.nickNamesFile + " is empty");
  return read;
}

}  // namespace Viza
