#pragma once
#include "engine/draw/camera.h"

namespace Viza {

/// Lets the camera see more where the window is narrower than 9:16, so that the field keeps its full width.
class AdjustCamera : public Component {
 public:
  bool controlledByOthers = false;
  float additionalOrthoSize = 0;

  void OnCreated() override;
  void OnStarted() override;
  void OnFrame() override;

 private:
  Ref<Camera> m_camera;
  float m_ownSize = 5;  // the camera's, where it suffices
  COMPONENT(AdjustCamera, Component, controlledByOthers, additionalOrthoSize)
};

}  // namespace Viza
