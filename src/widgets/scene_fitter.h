#pragma once
#include <string>

#include "engine/component_type.h"

namespace Viza {

DEFINE_ENUM(SceneFitterType, None, Width, Height)

/// Gives its object the width or height of the scene's canvas. The size of the object's parents doesn't
/// matter.
class SceneFitter : public Component {
 public:
  void OnFrame() override;

 private:
  std::string sceneName = "MainScene";  // in other scenes, the object's size doesn't change
  SceneFitterType type = SceneFitterType::Width;
  bool aspectRatio = false;  // also scales the other side, to keep the aspect ratio
  COMPONENT(SceneFitter, Component, sceneName, type, aspectRatio)
};

}  // namespace Viza
