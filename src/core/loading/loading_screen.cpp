#include "core/loading/loading_screen.h"

#include <algorithm>

#include "core/loading/loading_helpers.h"
#include "engine/stage.h"
#include "engine/world.h"

namespace Viza {

REGISTER_COMPONENT(LoadingScreen);

void LoadingScreen::Initialize() { animator = Object().Get<Animator>(); }

void LoadingScreen::LoadScene(std::string_view sceneName) {
  sceneReadyRate = 0;
  StartRoutine(Load(std::string(sceneName)));
}

Routine LoadingScreen::Load(std::string sceneName) {
  Stage& stage = World::Current().GetStage();
  const auto load = stage.LoadSceneInBackground(sceneName, false);
  co_await NextFrame{};
  SetProgress(0.01f);
  co_await Seconds{0.33f};
  load->canOpen = true;
  while (!load->done) {
    co_await EndOfFrame{};
    SetProgress(load->progress * 0.6f + 0.01f);
  }
  const auto isSceneOpen = [&] { return stage.SceneName() == sceneName; };
  if (isSceneOpen()) SetProgress(0.79f);
  while (isSceneOpen() && sceneReadyRate != 1) {
    co_await EndOfFrame{};
    SetProgress(sceneReadyRate * 0.2f + 0.79f);
  }
  if (!isSceneOpen()) co_return SetProgress(0);  // the scene couldn't be built, or another one was opened
  SetProgress(0.99f);
  co_await EndOfFrame{};
  SetProgress(1);
}

void LoadingScreen::SetProgress(float progress) {
  if (progress <= 0 || progress >= 1) {
    if (isActive) TurnOn(false, progress <= 0);
    return;
  }
  if (!isActive) TurnOn(true, true);
  SetBarProgress(progressBar->Object(), std::clamp(progress + 0.1f, 0.0f, 1.0f));
}

bool LoadingScreen::IsVisible() { return IsValueCreated() && instance()->animator->CurrentState() != "off"; }

void LoadingScreen::Preview() { SetScreenActive(*Object().Get<Animator>(), true, true); }

void LoadingScreen::TurnOn(bool active, bool fast) {
  isActive = active;
  SetScreenActive(*animator, active, fast);
}

}  // namespace Viza
