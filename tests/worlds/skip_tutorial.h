#pragma once
#include "core/loading/home_loading_screen.h"
#include "core/scenes/spotlight.h"
#include "tutorial/tutorial_scene.h"

namespace Viza {

/// In each frame of a test that wants the lobby: a new player comes to the tutorial first.
inline void SkipTutorial() {
  auto* tutorial = dynamic_cast<TutorialScene*>(Spotlight::sceneCommand());
  if (tutorial && !HomeLoadingScreen::instance()) tutorial->LeaveToHome();
}

}  // namespace Viza
