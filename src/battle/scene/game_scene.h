#pragma once
#include "battle/core/battle_runner.h"
#include "core/scenes/base_scene.h"
#include "engine/motion/animator.h"
#include "engine/world_ref.h"

namespace Viza {

class GameUICanvas;
class YesNoPopup;

/// Base class of the battle scenes. Waits for both players, asks before a player gives up, and returns to the
/// lobby. The battle itself is `Battle`, which doesn't depend on a scene.
class GameScene : public BaseScene {
 public:
  /// The open battle scene, or null.
  static inline WorldRef<GameScene> instance;
  static GameScene* Instance() { return instance; }
  /// Whether the player is waiting for a battle: from the search for an opponent until the battle starts.
  static bool IsWaitingForBattle();

  virtual GameMode Mode() const { return GameMode::Battle; }
  Ref<Battle> battle;
  Ref<GameUICanvas> gameUICanvas;  // null if the battle isn't displayed

  bool IsResultStage = false;  // the result screen is open

  /// Ends the battle, or leaves the room if the battle hasn't begun. If `winner` is null, the result names
  /// the local player as the winner.
  void Finish(Player* winner, bool isSurrender);
  /// Asks the player to confirm giving up. Before wave `FirstSurrenderWave`, shows a message instead that it
  /// is too early.
  virtual void ShowSurrenderPopup();
  virtual void LeaveGame();
  /// Gives up the place in the room and returns to the lobby.
  void Leave();
  void ReturnToTestSetup();

  void OnCreated() override;
  void OnStarted() override { StartRoutine(BeginBattle()); }
  void OnFrame() override;
  void OnEscapeButtonClicked() override;
  /// If closing the game would lose the battle, asks the player first and returns false. Closing the window
  /// again means yes.
  bool RequestClose() override;
  void OnPauseChanged(bool isPaused) override;
  void OnQuit() override;
  void OnDestroyed() override;

 protected:
  virtual std::unique_ptr<Battle> CreateBattle();
  /// Loads the data that the mode needs, such as a dungeon's waves. Returns false while they aren't ready.
  virtual bool Prepare() { return true; }
  /// The first wave in which the player may give up without closing the game.
  virtual int FirstSurrenderWave() const { return 0; }

 private:
  enum class State {
    InBattle,  // from loading the battle to the result screen
    Failed,    // the battle can't begin or continue, and a popup says so
    Leaving,
  };
  enum class AbortReason { ConnectionFailed, FriendAway };
  Routine BeginBattle();
  void OnBattleAborted();
  void ShowErrorAndLeave(AbortReason reason = AbortReason::ConnectionFailed);
  Routine RequestBotRejoin();
  void ShowIntro();
  void ReportResult(const RoomTable& result, Player& winner, bool isSurrender);
  void TrackingBattleMatchEnd();
  void SetLobbyReturnPage();
  void ClosePanels();
  bool IsFirstBattleMatch() const;

  /// Whether the other player's game has ever held up the battle, even if it continues now.
  bool HasOtherPlayerEverStalled() const;
  /// Makes the popup close when the battle ends.
  void CloseWhenBattleEnds(Popup& popup);
  /// Asks the player to confirm a surrender, in any wave. Says if partners keep their rewards. If the other
  /// player has stalled the battle, asks whether to leave instead, which doesn't count as a loss.
  YesNoPopup& AskToSurrender();
  YesNoPopup& OpenSurrenderQuestion(std::string_view title, std::string_view body);
  void Surrender();
  /// Called when the player has rejoined a battle that they had given up. Surrenders again, or only leaves.
  void RepeatSurrenderOrLeave();
  bool WouldQuitEndBattle() const;

  Ref<Animator> ScreenEffect;
  Ref<Popup> m_popupToCloseAtEnd;       // the popup to close when the battle ends, or null
  Ref<YesNoPopup> m_closeConfirmation;  // the popup opened by RequestClose, or null
  State m_state{};
  bool IsSurrender = false, paused = false;
  // The clock's RealMilliseconds() when the application was last suspended. `paused` is unrelated: it is
  // true while the battle is paused.
  std::int64_t pauseTime = 0;
  RoutineHandle m_botRejoinRoutine;
  COMPONENT(GameScene, BaseScene, ScreenEffect)
};

}  // namespace Viza
