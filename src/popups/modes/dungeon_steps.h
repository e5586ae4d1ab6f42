#pragma once
#include <vector>

#include "engine/draw/image.h"

namespace Viza {

/// A progress bar made of lights, one for each step if the template contains enough.
class DungeonSteps : public Component {
 public:
  void SetLevel(int current, int max);

 private:
  std::vector<Ref<Image>> bars;
  Colour litColour{1, 1, 1, 1}, unlitColour{0, 0, 0, 1};
  COMPONENT(DungeonSteps, Component, bars, litColour, unlitColour)
};

}  // namespace Viza
