#pragma once
#include "battle/core/battle_host.h"
#include "core/scenes/base_scene.h"
#include "engine/motion/animator.h"
#include "engine/world_ref.h"

namespace Viza {

class GameUICanvas;
class YesNoPopup;

/// Base of the scenes in which battles are fought: brings both players together, asks before somebody gives
/// up, and leads back to the lobby. The battle itself is `Battle`, which knows no scene.
class GameScene : public BaseScene {
 public:
  /// The live battle scene; none outside a battle.
  static inline WorldRef<GameScene> instance;
  static GameScene* Instance() { return instance; }
  /// Whether the player is waiting for a battle: from the search for an opponent until both sides are ready.
  static bool IsAwaited();

  virtual GameMode Mode() const { return GameMode::Battle; }
  Ref<Battle> battle;
  Ref<GameUICanvas> gameUICanvas;  // none without a screen

  bool IsResultStage = false;  // the result screen is up

  /// This client ends the battle. Without a `winner` the own side wins.
  void Finish(Player* winner, bool isSurrender);
  /// Asks before the player gives up.
  virtual void ShowSurrenderPopup();
  virtual void LeaveGame();
  /// Back to the lobby. The place in the room is given up.
  void Leave();
  void GoToReadyScene();

  void OnCreated() override;
  void OnStarted() override { Start(Begin()); }
  void OnFrame() override;
  void OnEscapeButtonClicked() override;
  /// If the battle would end with the game, asks first whether the player gives up. Closing the window again
  /// means yes.
  bool MayClose() override;
  void OnPaused(bool isPaused) override;
  void OnQuit() override;
  void OnDestroyed() override;

 protected:
  virtual std::unique_ptr<Battle> NewBattle();
  /// Gets what the mode needs; asked in each frame until it is there.
  virtual bool Prepare() { return true; }
  /// The first wave in which the player may give up.
  virtual int FirstSurrenderWave() const { return 0; }
  bool RefusesSurrender() const;
  bool OfferFreeExit();
  /// The popup closes when the battle ends meanwhile.
  void CloseWithBattle(Popup& popup);
  void AskToSurrender(std::string_view title, std::string_view body);
  void GiveUp();
  /// He has done so before he was away, and the room has never heard it.
  void GiveUpAgain();
  /// Partners give up together, and keep what they have earned, though not in the first waves.
  void AskPartnersToSurrender(bool earnsSomething);

 private:
  enum class State {
    Fighting,  // or about to
    Failed,    // it can't take place, or go on, and the player reads it
    Leaving,
  };
  enum class Obstacle { Connection, FriendAway };
  Routine Begin();
  void OnOpponentGone();
  void TellAndLeave(Obstacle obstacle = Obstacle::Connection);
  Routine RequestBotRejoin();
  void ShowIntro();
  void ReportResult(const RoomTable& result, Player& winner, bool isSurrender);
  void TrackingBattleMatchEnd();
  void TellLobby();
  void ClosePanels();
  bool EndsWithGame() const;
  bool IsFirstBattleMatch() const;

  Ref<Animator> ScreenEffect;
  Ref<Popup> m_closesWithBattle;        // while it is open
  Ref<YesNoPopup> m_asksBeforeClosing;  // while it is open
  State m_state{};
  bool IsSurrender = false, paused = false;
  std::int64_t pauseTime = 0;  // when the application fell asleep; `paused` is the battle
  RoutineHandle m_botRejoin;
  COMPONENT(GameScene, BaseScene, ScreenEffect)
};

}  // namespace Viza
