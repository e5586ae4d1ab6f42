#pragma once
#include <string_view>

#include "core/objects/lazy_singleton_loader.h"
#include "engine/draw/image.h"
#include "engine/motion/animator.h"

namespace Viza {

/// Shown while the lobby loads after a battle or the tutorial.
class LoadingScreen : public LazySingletonLoader<LoadingScreen> {
 public:
  void Initialize() override;

  void LoadScene(std::string_view sceneName);
  /// Called by the loaded scene with its progress. At exactly 1 the loading screen closes.
  void SetSceneReady(float rate) { sceneReadyRate = rate; }

  /// Shows the screen for a progress between 0 and 1. Hides it at once for 0, and with a fade for 1.
  void SetProgress(float progress);
  bool isActive = false;
  /// Whether any part of it is visible. `isActive` is already false while it fades out.
  static bool IsVisible();
  void Preview();

 private:
  Routine Load(std::string sceneName);
  void TurnOn(bool active, bool fast);

  float sceneReadyRate = 0;
  Ref<Image> progressBar;
  Ref<Animator> animator;
  COMPONENT(LoadingScreen, SingletonLoaderBase, progressBar, Preview)
};

}  // namespace Viza
