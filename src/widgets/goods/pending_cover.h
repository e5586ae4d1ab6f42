#pragma once
#include "engine/draw/image.h"
#include "engine/motion/tween.h"

namespace Viza {

/// Darkens an offer while it is being bought or renewed. `IsPending` stays true until the cover has faded
/// out, so that a hasty tap doesn't buy the offer twice.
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
