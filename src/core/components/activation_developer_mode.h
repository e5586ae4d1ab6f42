#pragma once
#include "engine/component_type.h"

namespace Viza {

/// Shows `activeTarget` only in developer mode, and never in production. The default target is the
/// component's own object.
class ActivationDeveloperMode : public Component {
 public:
  void OnCreated() override;
  void OnEnableDeveloperMode(bool isOn);

 private:
  Ref<SceneObject> activeTarget;
  COMPONENT(ActivationDeveloperMode, Component, activeTarget)
};

}  // namespace Viza
