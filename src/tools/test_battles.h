#pragma once
#include <string>

#include "rules/battles/battle_types.h"
#include "tools/in_game_balance_scene.h"

namespace Viza {

/// Runs a duel or a co-op battle for one developer.
class TowerTestController : public InGameBalanceScene {
 public:
  void OnCreated() override;
  void OnStarted() override;
  /// Ends the wave of a duel, and starts the fight against the selected boss.
  void SpawnBoss();
  void SetWaveRound(int round);

  BossType selectedBoss = BossType::Snake;

 private:
  void DrawExtraButtons(Box at) override;

  GameMode gameMode = GameMode::Battle;
  COMPONENT(TowerTestController, InGameBalanceScene, selectedBoss)
};

/// Runs a dungeon for one developer. It can skip to a later wave.
class DungeonLevel : public InGameBalanceScene {
 public:
  void OnCreated() override;
  void OnStarted() override;
  void OnDestroyed() override;
  const std::string& DungeonId() const { return dungeonId; }

 private:
  std::string LoadLocalJson() const;

  std::string dungeonId = "D001";
  int level = 0, dungeonStartWave = 1;
  COMPONENT(DungeonLevel, InGameBalanceScene, dungeonId, level, dungeonStartWave)
};

}  // namespace Viza
