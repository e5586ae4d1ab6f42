#pragma once
#include "engine/component_type.h"

namespace Viza {

/// Creates the application-wide objects, or registers the templates from which they are created at first use.
/// Does so only once.
class Loader : public Component {
 public:
  static bool Loaded();
  void OnCreated() override;

 private:
  TemplateName soundManager, globalPools, backgroundMusic, battleLoadingScreen, mirrorLoadingScreen,
      loadingScreen, progressLoadingScreen, toastMessage, skillDataContainer, commonTooltip;
  COMPONENT(Loader, Component, soundManager, globalPools, backgroundMusic, battleLoadingScreen,
            mirrorLoadingScreen, loadingScreen, progressLoadingScreen, toastMessage, skillDataContainer,
            commonTooltip)
};

}  // namespace Viza
