#pragma once
#include "engine/component_type.h"

namespace Viza {

/// Shows `activeTarget`, or its own object by default, only in developer mode and never in production.
class ActivationDeveloperMode : public Component {
 public:
  void OnCreated() override;
  void OnEnableDeveloperMode(bool isOn);

 private:
  Ref<SceneObject> activeTarget;
  COMPONENT(ActivationDeveloperMode, Component, activeTarget)
};

}  // namespace Viza
