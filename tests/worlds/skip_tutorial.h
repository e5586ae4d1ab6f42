#pragma once
#include "core/loading/home_loading_screen.h"
#include "core/scenes/spotlight.h"
#include "player/guidance/guidance.h"
#include "popups/account/new_user_popup.h"
#include "tutorial/tutorial_scene.h"

namespace Viza {

/// Ends the tutorial, the welcome popup and the guidance that a new player gets. Call it in each frame of a
/// test that needs the lobby.
inline void SkipTutorial() {
  if (Guidance::Ongoing()) Guidance::ForceStop();
  BaseScene* scene = Spotlight::sceneCommand();
  if (auto* welcome = scene ? dynamic_cast<NewUserPopup*>(scene->GetCurrentPopup()) : nullptr)
    return welcome->OnConfirm();
  auto* tutorial = dynamic_cast<TutorialScene*>(scene);
  if (tutorial && !HomeLoadingScreen::instance()) tutorial->LeaveToHome();
}

}  // namespace Viza
