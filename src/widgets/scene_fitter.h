#pragma once
#include <string>

#include "engine/component_type.h"

namespace Viza {

DEFINE_ENUM(SceneFitterType, None, Width, Height)

/// Keeps its object as wide or as high as the canvas of a scene, wherever in it that object stands.
class SceneFitter : public Component {
 public:
  void OnFrame() override;

 private:
  std::string sceneName = "MainScene";  // in others the object stays as it is
  SceneFitterType type = SceneFitterType::Width;
  bool aspectRatio = false;  // the other side grows along
  COMPONENT(SceneFitter, Component, sceneName, type, aspectRatio)
};

}  // namespace Viza
