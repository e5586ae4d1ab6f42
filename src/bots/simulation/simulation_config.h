#pragma once
#include <optional>
#include <string>
#include <vector>

#include "bots/bot_strategy.h"
#include "engine/ordered_map.h"

namespace Viza {

/// A tower or king. Its class level is `addClass` + 1.
struct BotViza {
  std::string name;
  int addClass = 0;
};
BOOST_DESCRIBE_STRUCT(BotViza, (), (name, addClass))

namespace Simulation {

/// A simulated player. If `trophy` is empty, the deck is `dices` and `kingTowers`. Otherwise, each duel picks
/// one of the trophy counts in `trophy` and draws a bot's deck for it.
struct Player {
  std::vector<int> trophy;
  std::vector<BotViza> dices, kingTowers;
  BotStrategy strategy;
};
BOOST_DESCRIBE_STRUCT(Player, (), (trophy, dices, kingTowers, strategy))

}  // namespace Simulation

/// A set of duels that belong together.
struct SimulationData {
  std::string setId, name;
  std::string gameMode;  // Battle (the default) or Mirror
  // a label for each side, shown in reports and sent to the play service
  std::vector<std::string> matchingVersions{"", ""};
  bool sameDeck = false;  // the opponent gets the player's deck
  float epsilon = 0;
  bool collectPlayData = false;
  std::vector<Simulation::Player> players;      // the sides of each duel are drawn from these
  std::optional<Simulation::Player> stdPlayer;  // if set, the opponent in every duel
};
BOOST_DESCRIBE_STRUCT(SimulationData, (),
                      (setId, name, gameMode, matchingVersions, sameDeck, epsilon, collectPlayData, players,
                       stdPlayer))

/// The simulation's configuration file.
struct SimulationConfig {
  std::string version, revision;
  OrderedMap<std::string, SimulationData> data;

  /// Throws an exception that names the file and the value if a value is invalid.
  static SimulationConfig GetConfig(const std::string& json, const std::string& file);
  /// Returns the set with the id, otherwise the first one. Null if there are none.
  const SimulationData* FindSetOrFirst(const std::string& id) const;
};
BOOST_DESCRIBE_STRUCT(SimulationConfig, (), (version, revision, data))

}  // namespace Viza
