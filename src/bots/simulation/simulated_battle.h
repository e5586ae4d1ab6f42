#pragma once
#include <array>
#include <cstdint>
#include <filesystem>
#include <fstream>
#include <string>
#include <vector>

#include "bots/bot_strategy.h"
#include "bots/rest.h"
#include "bots/simulation/simulated_world.h"
#include "player/session/battle_profile.h"
#include "rules/battles/battle_types.h"

namespace Viza {

class Battle;
class Player;

/// What one side of a simulated battle brings.
struct SimulatedSide {
  std::string player;  // of a set of duels: his place in its file
  BattleProfile profile;
  BotStrategy strategy;
  std::string version;  // of the play service that leads it
  float epsilon = 0;    // with the play service: how often it plays at random,
  int botLevel = 10;    // and how well it does as it is told
  bool isPerson = false;
};

/// The seed of one of a run's games. Another run has others, whatever its seed. The first game has the run's
/// own, so any game can be played again by itself.
std::int32_t SeedOfGame(std::int32_t seed, int game);

/// A battle between two bots, offline, in a world of its own and as fast as it goes. From equal sides and
/// seeds comes the same battle.
class SimulatedBattle {
 public:
  struct Rules {
    GameMode mode = GameMode::Battle;
    std::string dungeon;  // whose waves a dungeon battle plays
    int dungeonLevel = 0;
    std::int32_t seed = 0;
    std::string revision;            // of the content, for the play service
    std::string setId;               // under which it hears the result; empty: it doesn't
    std::filesystem::path playData;  // a file for all that the play service would record; empty: none
  };
  SimulatedBattle(const Rules& rules, const std::array<SimulatedSide, 2>& sides);

  /// Until it is over; false when that takes longer.
  bool Play(int longestSeconds);
  /// The current world while the battle is looked at.
  World& GetWorld() { return *m_world; }
  Viza::Battle& Battle() { return *m_battle; }
  /// Seconds for which a bot has done nothing at a stretch, though its points would have bought something.
  int LongestRest() const { return m_longestRest / 1000; }

 private:
  void ProcessGameResult(const std::string& setId, const std::array<SimulatedSide, 2>& sides);

  void WatchRests();

  struct WatchedBot {
    const Player& side;
    bool powersUp;
    Rest rest;
  };
  std::vector<WatchedBot> m_bots;  // without persons
  int m_longestRest = 0;           // milliseconds
  std::ofstream m_playData;
  std::string m_lastLine;  // of the play data: the result
  SimulatedWorld m_world;
  Viza::Battle* m_battle = nullptr;  // lives in the world
};

}  // namespace Viza
