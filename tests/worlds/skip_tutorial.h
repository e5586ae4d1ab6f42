#pragma once
#include "core/loading/home_loading_screen.h"
#include "core/scenes/spotlight.h"
#include "player/guidance/guidance.h"
#include "popups/account/new_user_popup.h"
#include "tutorial/tutorial_scene.h"

namespace Viza {

/// In each frame of a test that wants the lobby: a new player comes to the tutorial first, is welcomed, and
/// is shown the way into a battle.
inline void SkipTutorial() {
  if (Guidance::Ongoing()) Guidance::ForceStop();
  BaseScene* scene = Spotlight::sceneCommand();
  if (auto* welcome = scene ? dynamic_cast<NewUserPopup*>(scene->GetCurrentPopup()) : nullptr)
    return welcome->OnConfirm();
  auto* tutorial = dynamic_cast<TutorialScene*>(scene);
  if (tutorial && !HomeLoadingScreen::instance()) tutorial->LeaveToHome();
}

}  // namespace Viza
