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

/// The kings of a finished duel, for its ending sequence.
struct EndSequenceParameter {
  KingTowerType PlayerKing{}, OpponentKing{};
  bool IsPlayerWin = false;
};

/// The interface of a battle. Shows the screens of each phase, applies the room's result to the player's
/// data, and opens the result screen. The widgets below the canvas get the battle from it.
class GameUICanvas : public Component {
 public:
  Ref<Battle> battle;

  // The battle's scene calls Bind, then Init, then SetIntro.
  void Bind(Battle& newBattle);  // called before Player::Init
  virtual void Init();           // called after Battle::Start
  void SetIntro();               // called when the battle has loaded
  static void HideLoadingScreen();

  /// Applies the room's result to the player's data, once, and opens the result screen.
  void ProcessGameResult();

  Ref<Viza::VizaInfo> VizaInfo;        // opens when a die is tapped
  Ref<Viza::GimmickInfo> GimmickInfo;  // opens when a gimmick is tapped

  void OnFrame() override;
  void PlayEndSequenceAnimation();  // called by the canvas's own animation
  void Preview() { SetIntro(); }

 protected:
  /// Called every frame. Opens and closes the screens of the current phase.
  virtual void UpdateScreens();
  /// Starts the ending sequence, or opens the result screen. May be called again while the sequence runs.
  virtual void ShowEnding();

  Ref<Animator> animator;

 private:
  enum class State {
    Loading,
    Battle,
    EndingSequence,  // only in duels
    Result,          // the result screen is open
  };
  void BindHPUI(Player& me, Player& opponent);
  void UpdatePingBeforeAbsence();
  bool IsOpponentStalled() const;
  void ShowPhaseScreens();
  void StartCentreAnimation();
  void StartEndSequence(const EndSequenceParameter& endParameter);

  Ref<UIPlayerInfo> opponentInfo;
  Ref<Animator> centerAnimator;
  Ref<DisconnectedToast> opponentDisconnectedToast;
  Ref<IngameScreen> readyScreen, waveStartScreen, bossEmergenceScreen;
  Ref<PlayerHP> playerHP, opponentHP;
  Ref<GameGuide> gameGuide;
  Ref<UIEndingSequenceScreen> endingSequenceScreen;
  EndSequenceParameter EndParameter;
  Ref<SceneObject> resultScreen;
  Ref<ScreenUIHitEffect> screenUIPlayerHitEffect, screenUIOpponentHitEffect;
  State m_state{};
  int m_lastPingBeforeAbsence = 0;  // time of the opponent's last ping before they were away
  COMPONENT(GameUICanvas, Component, VizaInfo, GimmickInfo, animator, opponentInfo, centerAnimator,
            opponentDisconnectedToast, readyScreen, waveStartScreen, bossEmergenceScreen, playerHP,
            opponentHP, gameGuide, endingSequenceScreen, resultScreen, screenUIPlayerHitEffect,
            screenUIOpponentHitEffect, PlayEndSequenceAnimation, Preview)
};

}  // namespace Viza
