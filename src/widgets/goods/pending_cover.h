#pragma once
#include "engine/draw/image.h"
#include "engine/motion/tween.h"

namespace Viza {

/// Darkens an offer while its purchase is being processed. The offer stays pending until the cover has faded
/// out, so that a hasty tap doesn't buy it twice.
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
