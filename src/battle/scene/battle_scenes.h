#pragma once
#include "battle/scene/game_scene.h"
#include "rules/constants/battle.h"

namespace Viza {

/// The scene of a duel.
class BattleScene : public GameScene {
  COMPONENT(BattleScene, GameScene)
};

/// The scene of a duel in which both players have the same deck.
class MirrorScene : public GameScene {
 public:
  GameMode Mode() const override { return GameMode::Mirror; }
  COMPONENT(MirrorScene, GameScene)
};

/// The scene in which two partners survive as many waves as they can.
class CoopScene : public GameScene {
 public:
  GameMode Mode() const override { return GameMode::Coop; }

 protected:
  int FirstSurrenderWave() const override { return Constants::coopSurrenderMinWave; }
  COMPONENT(CoopScene, GameScene)
};

/// The scene in which two partners clear a dungeon.
class DungeonScene : public GameScene {
 public:
  GameMode Mode() const override { return GameMode::Dungeon; }

 protected:
  bool Prepare() override;
  int FirstSurrenderWave() const override { return Constants::dungeonSurrenderMinWave; }
  COMPONENT(DungeonScene, GameScene)
};

}  // namespace Viza
