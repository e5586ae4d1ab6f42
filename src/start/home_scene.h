#pragma once
#include "core/content/start_check.h"
#include "core/scenes/base_scene.h"
#include "online/loading_states.h"

namespace Viza {

/// The first scene: shows the title, checks the version, signs in, and leads to the lobby.
class HomeScene : public BaseScene {
 public:
  void OnCreated() override;
  void OnStarted() override;
  void OnDestroyed() override;

 private:
  /// A call that ends in exactly one of two callbacks.
  using Step = std::function<void(std::function<void()> onSuccess, std::function<void()> onError)>;

  Routine StartUp();
  /// When the title's opening has come to that point.
  Routine PlayMusic();
  void Report(LoadingStates state);
  /// Repeats a check until it lets the game go on.
  Routine Pass(std::shared_ptr<StartCheck> check);
  Routine SignIn();
  /// Repeats a step until it succeeds: without any of them there is nothing to play.
  Routine Insist(Step step);
  /// Tells that the services cannot be reached, and waits until the player wants to try again.
  Routine AskToRetry();

  int DialogOrder() const;
  void OpenAlert(std::string_view title, std::string_view text, std::function<void()> onClosed);
  StartCheckDialogs Dialogs();

  TemplateName loader;
  int waitLoadingScreenFrames = 3;
  float m_startTime = 0;
  COMPONENT(HomeScene, BaseScene, loader, waitLoadingScreenFrames)
};

}  // namespace Viza
