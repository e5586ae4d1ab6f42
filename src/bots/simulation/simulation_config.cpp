#include "bots/simulation/simulation_config.h"

#include <filesystem>

#include "engine/strict_json.h"
#include "rules/battles/battle_types.h"
#include "rules/constants/board.h"
#include "rules/towers/viza_type.h"
#include "rules/towers/viza_type_extensions.h"

namespace Viza {

static void ExpectGrowth(const BotViza& viza, const std::string& place) {
  constexpr int kMost = 14;  // levels above the first; common towers end at level 15
  RequireValid(viza.addClass >= 0 && viza.addClass <= kMost, place + ".addClass",
               "0 to " + std::to_string(kMost));
}

static void ExpectHand(const Simulation::Player& player, const std::string& place) {
  for (const int trophy : player.trophy) RequireValid(trophy >= 0, place + ".trophy", "0 or more");
  if (!player.trophy.empty()) return;  // each duel uses a random deck for one of these trophy counts
  RequireValid(player.dices.size() == Constants::handVizaCount, place + ".dices", "five towers");
  for (std::size_t i = 0; i < player.dices.size(); ++i) {
    const std::string at = place + ".dices." + std::to_string(i);
    const auto type = ValueOf<VizaType>(player.dices[i].name);
    RequireValid(type && !VizaTypeExtensions::InvalidTypes(*type), at + ".name",
                 "a tower, not " + player.dices[i].name);
    ExpectGrowth(player.dices[i], at);
  }
  RequireValid(!player.kingTowers.empty(), place + ".kingTowers", "a king");
  for (const BotViza& king : player.kingTowers) {
    const auto type = ValueOf<KingTowerType>(king.name);
    RequireValid(type && type != KingTowerType::None, place + ".kingTowers", "a king, not " + king.name);
    ExpectGrowth(king, place + ".kingTowers");
  }
}

static void ExpectSet(const SimulationData& set, const std::string& place) {
  const std::filesystem::path id = set.setId;  // also names the folder for the set's play data
  RequireValid(id == id.filename() && id != "." && id != "..", place + ".setId", "a name without a path");
  const auto mode = ValueOf<GameMode>(set.gameMode);
  RequireValid(set.gameMode.empty() || mode == GameMode::Battle || mode == GameMode::Mirror,
               place + ".gameMode", "Battle or Mirror, not " + set.gameMode);
  RequireValid(set.matchingVersions.size() >= 2, place + ".matchingVersions", "one for each side");
  RequireValid(set.epsilon >= 0 && set.epsilon <= 1, place + ".epsilon", "0 to 1");
  RequireValid(!set.players.empty(), place + ".players", "at least one entry");
  for (std::size_t i = 0; i < set.players.size(); ++i) {
    const std::string player = place + ".players." + std::to_string(i);
    ExpectHand(set.players[i], player);
    ExpectKnownNames(set.players[i].strategy, player + ".strategy");
  }
  if (!set.stdPlayer) return;
  if (!set.sameDeck) ExpectHand(*set.stdPlayer, place + ".stdPlayer");
  ExpectKnownNames(set.stdPlayer->strategy, place + ".stdPlayer.strategy");
}

SimulationConfig SimulationConfig::GetConfig(const std::string& json, const std::string& file) {
  auto config = ReadStrictly<SimulationConfig>(json, file, kMayLackAll);
  for (auto& [id, set] : config.data) {
    if (set.setId.empty()) set.setId = id;  // without an id, the results would not be reported
    ExpectSet(set, file + ": data." + id);
  }
  return config;
}

const SimulationData* SimulationConfig::Choose(const std::string& id) const {
  const SimulationData* chosen = data.Find(id);
  return chosen || data.IsEmpty() ? chosen : &data.begin()->second;
}

}  // namespace Viza
