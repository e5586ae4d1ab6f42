#pragma once
#include "battle/core/battle.h"
#include "engine/draw/sorted_graphic.h"

namespace Viza {

/// Draws many small things of a battle in one go, straight from their state.
class FieldGraphic : public SortedGraphic {
 public:
  Ref<Battle> battle;
  COMPONENT(FieldGraphic, SortedGraphic)
};

}  // namespace Viza
