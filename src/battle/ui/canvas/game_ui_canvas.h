#pragma once
#include "battle/core/battle.h"
#include "engine/motion/animator.h"

namespace Viza {

class DisconnectedToast;
class GameGuide;
class GimmickInfo;
class IngameScreen;
class PlayerHP;
class ScreenUIHitEffect;
class UIEndingSequenceScreen;
class UIPlayerInfo;
class VizaInfo;

/// Who duelled, for the last shots of the two kings.
struct EndSequenceParameter {
  KingTowerType PlayerKing{}, OpponentKing{};
  bool IsPlayerWin = false;
};

/// The interface of a battle. It shows what each phase needs, and turns the room's result into the player's
/// record and the result screen. What lies on it reads the battle through it.
class GameUICanvas : public Component {
 public:
  Ref<Battle> battle;

  // ---- In the order in which the battle's scene calls them
  void Bind(Battle& shown);  // before its players are ready: the first damage counts
  virtual void Init();       // both players are ready
  void SetIntro();           // the battle has loaded
  static void HideLoadingScreen();

  /// Counts the room's result, once, and shows it.
  void ProcessGameResult();

  Ref<Viza::VizaInfo> VizaInfo;        // opens for a tapped die
  Ref<Viza::GimmickInfo> GimmickInfo;  // for an obstacle

  void OnFrame() override;
  void PlayEndSequenceAnimation();  // called by the canvas's own animation
  void Preview() { SetIntro(); }

 protected:
  /// Once in each frame: which of the screens is up.
  virtual void UpdateScreens();
  /// In each frame once the battle has ended.
  virtual void ShowEnd();

  Ref<Animator> animator;

 private:
  enum class State {
    Loading,
    Battle,
    LastShot,  // of the king who has won
    Result,    // it is counted, and its screen is up
  };
  void BindHPUI(Player& me, Player& opponent);
  bool IsOpponentsBoardStill();
  void ShowPhaseScreens();
  void SetCenterStart();
  void StartEndSequence(const EndSequenceParameter& endParameter);

  Ref<UIPlayerInfo> opponentInfo;
  Ref<Animator> centerAnimator;
  Ref<DisconnectedToast> opponentDisconnectedToast;
  Ref<IngameScreen> readyScreen, waveStartScreen, bossEmergenceScreen;
  Ref<PlayerHP> playerHP, opponentHP;
  Ref<GameGuide> gameGuide;
  Ref<UIEndingSequenceScreen> endingSequenceScreen;
  EndSequenceParameter EndParameter;
  Ref<SceneObject> resultScreen;  // of the scene's mode
  Ref<ScreenUIHitEffect> screenUIPlayerHitEffect, screenUIOpponentHitEffect;
  State m_state{};
  int m_toldBeforeAway = 0;  // the opponent's last word on his ping
  COMPONENT(GameUICanvas, Component, VizaInfo, GimmickInfo, animator, opponentInfo, centerAnimator,
            opponentDisconnectedToast, readyScreen, waveStartScreen, bossEmergenceScreen, playerHP,
            opponentHP, gameGuide, endingSequenceScreen, resultScreen, screenUIPlayerHitEffect,
            screenUIOpponentHitEffect, PlayEndSequenceAnimation, Preview)
};

}  // namespace Viza
