#pragma once
#include <array>
#include <cstdint>
#include <filesystem>
#include <fstream>
#include <string>

#include "bots/bot_strategy.h"
#include "bots/simulation/simulated_world.h"
#include "player/session/battle_profile.h"
#include "rules/battles/battle_types.h"

namespace Viza {

class Battle;

/// One side of a simulated battle.
struct SimulatedSide {
  /// The player's entry in the simulation set, such as "players.2"; empty without a set.
  std::string playerKey;
  BattleProfile profile;
  BotStrategy strategy;
  std::string version;  // shown in reports, and sent to the play service
  float epsilon = 0;    // with the play service: probability of a random action
  int botLevel = 10;    // with the play service: how well the bot plays, from 1 to 10 (best)
  bool isPerson = false;
};

/// Returns the seed for a game of a run; `game` counts from 0. The first game uses the run's own seed. So a
/// single duel can be repeated by starting a run with the duel's seed.
std::int32_t SeedOfGame(std::int32_t seed, int game);

/// A battle of two simulated players, offline in its own world and at maximum speed. The same rules and sides
/// give the same battle.
class SimulatedBattle {
 public:
  struct Rules {
    GameMode mode = GameMode::Battle;
    std::string dungeon;  // the dungeon whose waves are used
    int dungeonLevel = 0;
    std::int32_t seed = 0;
    std::string revision;  // the configuration's revision, for the play service
    std::string setId;     // id for reporting the result to the play service; empty: no report
    // A file for the data that the play service would record. Empty: none.
    std::filesystem::path playDataPath;
  };
  SimulatedBattle(const Rules& rules, const std::array<SimulatedSide, 2>& sides);

  /// Plays the battle. Returns false if it hasn't ended after `maxSeconds`.
  bool Play(int maxSeconds);
  /// Must be the current world while the battle is accessed.
  World& GetWorld() { return *m_world; }
  Viza::Battle& Battle() { return *m_battle; }

 private:
  void ProcessGameResult(const std::string& setId, const std::array<SimulatedSide, 2>& sides);

  std::ofstream m_playData;
  std::string m_resultLine;  // last line of the play data, which contains the result
  SimulatedWorld m_world;
  Viza::Battle* m_battle = nullptr;  // owned by m_world
};

}  // namespace Viza
