#include "bots/simulation/simulation_config.h"

#include <filesystem>

#include "engine/strict_json.h"
#include "rules/battles/battle_types.h"
#include "rules/constants/board.h"
#include "rules/towers/viza_type.h"
#include "rules/towers/viza_type_extensions.h"

namespace Viza {

static void RequireValidClassLevel(const BotViza& viza, const std::string& jsonPath) {
  constexpr int kMaxAddedLevels = 14;  // levels above the first; common towers end at level 15
  RequireValid(viza.addClass >= 0 && viza.addClass <= kMaxAddedLevels, jsonPath + ".addClass",
               "0 to " + std::to_string(kMaxAddedLevels));
}

static void RequireValidHand(const Simulation::Player& player, const std::string& jsonPath) {
  for (const int trophy : player.trophy) RequireValid(trophy >= 0, jsonPath + ".trophy", "0 or more");
  if (!player.trophy.empty()) return;  // each duel uses a random deck for one of these trophy counts
  RequireValid(player.dices.size() == Constants::handVizaCount, jsonPath + ".dices", "five towers");
  for (std::size_t i = 0; i < player.dices.size(); ++i) {
    const std::string at = jsonPath + ".dices." + std::to_string(i);
    const auto type = ValueOf<VizaType>(player.dices[i].name);
    RequireValid(type && !VizaTypeExtensions::InvalidTypes(*type), at + ".name",
                 "a tower, not " + player.dices[i].name);
    RequireValidClassLevel(player.dices[i], at);
  }
  RequireValid(!player.kingTowers.empty(), jsonPath + ".kingTowers", "a king");
  for (const BotViza& king : player.kingTowers) {
    const auto type = ValueOf<KingTowerType>(king.name);
    RequireValid(type && type != KingTowerType::None, jsonPath + ".kingTowers", "a king, not " + king.name);
    RequireValidClassLevel(king, jsonPath + ".kingTowers");
  }
}

static void RequireValidSet(const SimulationData& set, const std::string& jsonPath) {
  const std::filesystem::path id = set.setId;  // also names the folder for the set's play data
  RequireValid(id == id.filename() && id != "." && id != "..", jsonPath + ".setId", "a name without a path");
  const auto mode = ValueOf<GameMode>(set.gameMode);
  RequireValid(set.gameMode.empty() || mode == GameMode::Battle || mode == GameMode::Mirror,
               jsonPath + ".gameMode", "Battle or Mirror, not " + set.gameMode);
  RequireValid(set.matchingVersions.size() >= 2, jsonPath + ".matchingVersions", "one for each side");
  RequireValid(set.epsilon >= 0 && set.epsilon <= 1, jsonPath + ".epsilon", "0 to 1");
  RequireValid(!set.players.empty(), jsonPath + ".players", "at least one entry");
  for (std::size_t i = 0; i < set.players.size(); ++i) {
    const std::string player = jsonPath + ".players." + std::to_string(i);
    RequireValidHand(set.players[i], player);
    RequireKnownNames(set.players[i].strategy, player + ".strategy");
  }
  if (!set.stdPlayer) return;
  if (!set.sameDeck) RequireValidHand(*set.stdPlayer, jsonPath + ".stdPlayer");
  RequireKnownNames(set.stdPlayer->strategy, jsonPath + ".stdPlayer.strategy");
}

SimulationConfig SimulationConfig::GetConfig(const std::string& json, const std::string& file) {
  auto config = ReadStrictly<SimulationConfig>(json, file, kAllMembersOptional);
  for (auto& [id, set] : config.data) {
    if (set.setId.empty()) set.setId = id;  // without an id, the results would not be reported
    RequireValidSet(set, file + ": data." + id);
  }
  return config;
}

const SimulationData* SimulationConfig::FindSetOrFirst(const std::string& id) const {
  const SimulationData* chosen = data.Find(id);
  return chosen || data.IsEmpty() ? chosen : &data.begin()->second;
}

}  // namespace Viza
