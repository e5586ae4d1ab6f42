#pragma once
#include "engine/component_type.h"

namespace Viza {

/// Registers the templates of the application-wide objects, once, when the application starts.
class Loader : public Component {
 public:
  static bool Loaded();
  void OnCreated() override;

 private:
  TemplateName soundManager, globalPools, backgroundMusic, battleLoadingScreen, mirrorLoadingScreen,
      loadingScreen, progressLoadingScreen, toastMessage, skillDataContainer, commonTooltip;
  COMPONENT(Loader, Component, soundManager, globalPools, backgroundMusic, battleLoadingScreen,
            mirrorLoadingScreen, loadingScreen, progressLoadingScreen, toastMessage, skillDataContainer, commonTooltip)
};

}  // namespace Viza
