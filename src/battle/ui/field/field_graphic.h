#pragma once
#include "battle/core/battle.h"
#include "engine/draw/sorted_graphic.h"

namespace Viza {

/// Base class of components that draw many small parts of a battle directly from its state.
class FieldGraphic : public SortedGraphic {
 public:
  Ref<Battle> battle;
  COMPONENT(FieldGraphic, SortedGraphic)
};

}  // namespace Viza
