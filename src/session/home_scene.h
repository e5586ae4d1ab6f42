#pragma once
#include "core/base_scene.h"
#include "core/version_checker.h"

namespace Viza {

/// The first scene: shows the title, checks the version, signs in, and leads to the lobby.
class HomeScene : public BaseScene {
 public:
  void OnCreated() override;
  void OnStarted() override;
  void OnDestroyed() override;

 private:
  Routine StartUp();
  Routine CheckVersion();
  Routine SignIn();
  /// Tells that the services cannot be reached, and waits until the player wants to try again.
  Routine AskToRetry();
  StartCheckDialogs Dialogs();

  TemplateName loader;
  int waitLoadingScreenFrames = 3;
  COMPONENT(HomeScene, BaseScene, loader, waitLoadingScreenFrames)
};

}  // namespace Viza
