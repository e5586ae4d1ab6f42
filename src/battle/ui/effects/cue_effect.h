#pragma once
#include "battle/core/cue.h"

namespace Viza {

/// On the template of an effect that needs to know more than its place: a number, a direction, whose it is.
class ICueEffect {
 public:
  virtual void Play(const Cue& cue) = 0;

 protected:
  ~ICueEffect() = default;
};

}  // namespace Viza
