#pragma once
#include "engine/draw/camera.h"

namespace Viza {

/// Enlarges the camera's view in windows narrower than 9:16, so that the full width of the field stays
/// visible down to about 9:21.
class AdjustCamera : public Component {
 public:
  bool controlledByOthers = false;
  float additionalOrthoSize = 0;

  void OnCreated() override;
  void OnStarted() override;
  void OnFrame() override;

 private:
  Ref<Camera> m_camera;
  float m_originalSize = 5;  // the camera's original size, for windows that aren't narrower than 9:16
  COMPONENT(AdjustCamera, Component, controlledByOthers, additionalOrthoSize)
};

}  // namespace Viza
