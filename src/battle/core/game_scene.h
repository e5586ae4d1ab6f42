#pragma once
#include "battle/core/battle_host.h"
#include "core/scenes/base_scene.h"

namespace Viza {

class GameUICanvas;

/// Base of the scenes in which battles are fought: brings both players together, and leads back to the lobby.
/// The battle itself is `Battle`, which knows no scene.
class GameScene : public BaseScene {
 public:
  /// The live battle scene; none outside a battle.
  static inline PerWorld<Ref<GameScene>> instance;
  static GameScene* Instance() { return instance.Get().Get(); }

  void OnCreated() override;
  void OnStarted() override { Start(Begin()); }
  void OnDestroyed() override;

  virtual GameMode Mode() const { return GameMode::Battle; }
  /// This client ends the battle. Without a winner it is the own side.
  void Finish(Player* winner, bool isSurrender);
  virtual void LeaveGame() { Leave(); }
  void Leave();
  /// Asks before the player gives up.
  virtual void ShowSurrenderPopup();

  Ref<Viza::Battle> Battle;
  Ref<GameUICanvas> gameUICanvas;
  std::string dungeonId;
  int dungeonLevel = 0;
  bool IsResultStage = false;  // the result screen is up
  bool IsSurrender = false;    // this client has given up
  /// Both sides know their players: what shows them can begin.
  Event<> PlayersReady;

 protected:
  virtual Routine Prepare();

 private:
  Routine Begin();
  COMPONENT(GameScene, BaseScene)
};

}  // namespace Viza
