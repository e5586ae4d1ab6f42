#pragma once
#include "core/content/start_check.h"
#include "core/popups/alert_popup.h"
#include "core/scenes/base_scene.h"
#include "engine/sound/sound_source.h"
#include "online/loading_states.h"
#include "player/session/cover_patience.h"
#include "player/session/play_fab_auth_service.h"
#include "rules/time_helper.h"

namespace Viza {

/// The first scene, and the one to which every lost session returns: shows the title, checks the version,
/// starts the session, and leads to the tutorial, back into a running battle or to the lobby.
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
    std::function<void()> onYes, onNo;  // one of both comes, once
  };
  Routine StartUp();
  /// Begins when the title's opening has come to that point. The program's first title plays a greeting
  /// before it.
  Routine PlayMusic();
  /// Repeats a check until it lets the game go on.
  Routine Pass(std::shared_ptr<StartCheck> check);
  void StartSession();
  /// Moves the bar at every step of the session.
  void UpdateLoading(LoadingStates state);
  void GoToNextScene();
  static void TellWhatBecameOf(const std::string& room);

  // What the player is told. Whatever it is, the session begins anew when the popup closes.
  void OpenAlertPopup(const std::string& reason);
  void TellOffline(std::function<void()> onClosed);
  void TakeBackOutage();
  void ShowUnknownPopup(const std::string& reason);
  void ShowBanPopup();
  void AskForAccount(std::optional<Authtypes> provider);
  void OpenAlert(std::string_view title, std::string_view text, std::function<void()> onClosed,
                 std::function<void(AlertPopup&)> fill = {});
  void Ask(const Question& question);
  /// What the start waits for, for whoever reads the log.
  void WriteDebug() const;
  Routine CloseWhenReachable();
  static void AddSupportButton(AlertPopup& popup);
  StartCheckDialogs Dialogs();

  TemplateName loader;
  Ref<SoundSource> audioSource;
  int waitLoadingScreenFrames = 3;
  Step m_step{};
  bool popupOpen = false;  // one at a time
  TimeHelper::EachSecond m_second;
  float progress = 0;
  double loadingStart = 0;  // seconds since the program began
  LoadingStates m_furthest{};
  CoverPatience m_patience;  // since the last step
  Ref<AlertPopup> m_outage;  // tells that nothing answers, while it is open
  RoutineHandle m_lookout;
  COMPONENT(HomeScene, BaseScene, loader, audioSource, waitLoadingScreenFrames)
};

}  // namespace Viza
