#pragma once
#include "engine/draw/image.h"
#include "engine/motion/tween.h"

namespace Viza {

/// Darkens an offer while something is done for it. The offer is pending until the cover has faded away
/// again: whoever taps in that moment buys nothing twice.
class PendingCover : public Image {
 public:
  bool IsPending() const { return m_isPending; }
  void SetPending(bool pending);

 private:
  bool m_isPending = false;
  Tween m_fading;
  COMPONENT(PendingCover, Image)
};

}  // namespace Viza
