#pragma once
#include "battle/core/cue.h"

namespace Viza {

/// Implemented by components of effects that use more of a cue than its position and size, such as its number
/// or direction.
class ICueEffect {
 public:
  virtual void Play(const Cue& cue) = 0;

 protected:
  ~ICueEffect() = default;
};

}  // namespace Viza
