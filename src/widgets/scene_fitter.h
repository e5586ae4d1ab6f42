#pragma once
#include <string>

#include "engine/component_type.h"

namespace Viza {

DEFINE_ENUM(SceneFitterType, None, Width, Height)

/// Makes its object as wide or as high as the canvas of a scene, regardless of the object's parents.
class SceneFitter : public Component {
 public:
  void OnFrame() override;

 private:
  std::string sceneName = "MainScene";  // in other scenes, the object keeps its size
  SceneFitterType type = SceneFitterType::Width;
  bool aspectRatio = false;  // also scales the other dimension
  COMPONENT(SceneFitter, Component, sceneName, type, aspectRatio)
};

}  // namespace Viza
