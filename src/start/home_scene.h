#pragma once
#include "core/content/start_check.h"
#include "core/popups/alert_popup.h"
#include "core/scenes/base_scene.h"
#include "engine/sound/sound_source.h"
#include "online/loading_states.h"
#include "player/session/cover_timeout.h"
#include "player/session/play_fab_auth_service.h"
#include "rules/time_helper.h"

namespace Viza {

/// The first scene, to which the game also returns when a session is lost. It shows the title, checks the
/// version, and starts the session. Then it opens the tutorial, the running battle or the lobby.
class HomeScene : public BaseScene {
 public:
  void OnCreated() override;
  void OnStarted() override;
  void OnFrame() override;
  void OnDestroyed() override;

 private:
  enum class Step { Checks, Session, NextScene };
  struct Question {
    std::string_view title, text, yes, no;
    std::function<void()> onYes, onNo;  // one of them is called when the question closes
  };
  Routine StartUp();
  /// Starts the music at a certain point of the title's animation. The first time, a short tune is played
  /// before the music.
  Routine PlayMusic();
  /// Repeats a check until it has passed.
  Routine RepeatUntilPassed(std::shared_ptr<StartCheck> check);
  /// Delays the next check, and tells the player about it. Otherwise the message that they have just closed
  /// would open again at once, as if the button did nothing.
  void DelayNextCheck();
  void StartSession();
  void UpdateLoading(LoadingStates state);
  void GoToNextScene();
  static void PassBattleOutcomeToLobby(const std::string& room);

  void OpenAlertPopup(const std::string& reason);
  void ShowOfflineMessage(std::function<void()> onClosed);
  void CloseOutageMessage();
  void ShowUnknownPopup(const std::string& reason);
  void ShowBanPopup();
  void AskForAccount(std::optional<Authtypes> provider);
  void OpenAlert(std::string_view title, std::string_view text, std::function<void()> onClosed,
                 std::function<void(AlertPopup&)> fill = {});
  void Ask(const Question& question);
  /// Logs the state of the session, to show why the title screen is still open.
  void WriteDebug() const;
  Routine CloseOutageMessageWhenReachable();
  static void SetSupportButton(AlertPopup& popup);
  StartCheckDialogs CreateDialogs();

  TemplateName loader;
  Ref<SoundSource> audioSource;
  int waitLoadingScreenFrames = 3;
  Step m_step{};
  bool popupOpen = false;
  TimeHelper::SecondTicker m_debugLogTimer;
  float progress = 0;
  double loadingStartedAt = 0;  // in seconds, from CappedRealTime()
  double m_nextCheckAt = 0;     // the earliest time for it, from CappedRealTime()
  LoadingStates m_highestLoadingState{};
  CoverTimeout m_loadingTimeout;  // measures the time since the last progress, or since a message was closed
  Ref<AlertPopup> m_outageMessage;  // the open message about an outage, or null
  RoutineHandle m_reachabilityCheck;
  COMPONENT(HomeScene, BaseScene, loader, audioSource, waitLoadingScreenFrames)
};

}  // namespace Viza
