#pragma once
#include <optional>
#include <string>
#include <vector>

#include "bots/bot_strategy.h"
#include "engine/ordered_map.h"

namespace Viza {

/// A tower or king with `addClass` class levels above the first.
struct BotViza {
  std::string name;
  int addClass = 0;
};
BOOST_DESCRIBE_STRUCT(BotViza, (), (name, addClass))

namespace Simulation {

/// A simulated player: with the decks that bots have at some trophy counts, or with one of its own.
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
  std::string gameMode;                               // a duel: Battle, as without one, or Mirror
  std::vector<std::string> matchingVersions{"", ""};  // of the two sides, for reports and the play service
  bool sameDeck = false;                              // the opponent plays the player's hand
  float epsilon = 0;
  bool collectPlayData = false;
  std::vector<Simulation::Player> players;      // two are drawn for each duel
  std::optional<Simulation::Player> stdPlayer;  // always the opponent
};
BOOST_DESCRIBE_STRUCT(SimulationData, (),
                      (setId, name, gameMode, matchingVersions, sameDeck, epsilon, collectPlayData, players,
                       stdPlayer))

/// The simulation's configuration file.
struct SimulationConfig {
  std::string version, revision;
  OrderedMap<std::string, SimulationData> data;

  /// Throws a line with the file and the place of what can't be meant.
  static SimulationConfig GetConfig(const std::string& json, const std::string& file);
  /// The set with the id, else the first; null when there is none.
  const SimulationData* Choose(const std::string& id) const;
};
BOOST_DESCRIBE_STRUCT(SimulationConfig, (), (version, revision, data))

}  // namespace Viza
