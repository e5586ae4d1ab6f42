#pragma once
#include "battle/ui/effects/cue_effect.h"
#include "core/objects/object_pool.h"

namespace Viza {

/// An effect. Its animation calls `Remove` at the end.
class EffectBase : public Component {
 public:
  void Remove() {
    Object().scale = {1, 1};
    ReturnOrDestroy(Object());
  }
  COMPONENT(EffectBase, Component, Remove)
};

}  // namespace Viza
