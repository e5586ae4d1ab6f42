#pragma once
#include <string_view>

#include "core/objects/lazy_singleton_loader.h"
#include "engine/draw/image.h"
#include "engine/motion/animator.h"

namespace Viza {

/// Covers the way from a battle or the tutorial back to the lobby.
class LoadingScreen : public LazySingletonLoader<LoadingScreen> {
 public:
  void Initialize() override;

  void LoadScene(std::string_view sceneName);
  /// How ready the loaded scene says it is; at exactly 1 the screen opens.
  void SetSceneReady(float rate) { sceneReadyRate = rate; }

  /// Turns itself on for a progress between 0 and 1, off at once for 0 and with a fade for 1.
  void SetProgress(float progress);
  bool isActive = false;
  /// Whether anything of it can be seen: it fades for a moment longer.
  static bool IsSeen();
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
