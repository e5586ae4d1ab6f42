#pragma once
#include "engine/component_type.h"

namespace Viza {

/// Shows an object, otherwise its own, only in developers' mode and never in production.
class ActivationDeveloperMode : public Component {
 public:
  void OnCreated() override;
  void OnEnableDeveloperMode(bool isOn);

 private:
  Ref<SceneObject> activeTarget;
  COMPONENT(ActivationDeveloperMode, Component, activeTarget)
};

}  // namespace Viza
