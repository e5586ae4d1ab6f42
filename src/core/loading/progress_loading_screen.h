#pragma once
#include <cstdint>
#include <vector>

#include "core/objects/lazy_singleton_loader.h"

namespace Viza {

/// Blocks the screen while requests run.
class ProgressLoadingScreen : public LazySingletonLoader<ProgressLoadingScreen> {
 public:
  void Initialize() override { TurnOn(false); }

  /// Shows the screen until `Remove` has been called with each returned token. Requests that begin in the
  /// same frame share a token.
  std::int64_t Append();
  void Remove(std::int64_t token);
  void ForceOff();
  bool IsOn() const { return !loadingList.empty(); }
  void TurnOn(bool shown) { screen->SetActive(shown); }

 private:
  Ref<SceneObject> screen;
  std::vector<std::int64_t> loadingList;
  COMPONENT(ProgressLoadingScreen, SingletonLoaderBase, screen)
};

}  // namespace Viza
