#pragma once
#include "battle/core/cue.h"

namespace Viza {

/// Implemented by effects that need more than the position and size of a cue, for example its number or
/// colour.
class ICueEffect {
 public:
  virtual void Play(const Cue& cue) = 0;

 protected:
  ~ICueEffect() = default;
};

}  // namespace Viza
