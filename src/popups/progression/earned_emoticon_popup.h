#pragma once
#include "core/popups/popup.h"
#include "engine/draw/image.h"
#include "rules/rewards/reward_types.h"

namespace Viza {

/// Lets a new emoticon fly from where it was earned to the middle of the screen, and closes itself.
class EarnedEmoticonPopup : public Popup {
 public:
  float duration = 1;

  void Play(Emoticon::Types emoticon, Vec2 from);
  void OnCreated() override;

 private:
  Routine Fly(Vec2 from);
  Ref<Image> emoticonImage;
  COMPONENT(EarnedEmoticonPopup, Popup, duration, emoticonImage)
};

}  // namespace Viza
