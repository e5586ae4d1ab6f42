#pragma once
#include "core/popups/popup.h"
#include "engine/draw/image.h"
#include "engine/motion/curve.h"
#include "rules/rewards/emoticon_types.h"
#include "rules/rewards/reward_types.h"

namespace Viza {

/// Shows a new emoticon, which flies from the place where it was earned to the lobby's tab for the deck page.
/// Then the popup closes itself.
class EarnedEmoticonPopup : public Popup {
 public:
  float duration = 1;

  void Play(Emoticon::Types emoticon, Vec2 from);
  void OnCreated() override;
  void OnEscapeButtonClicked() override {}
  void Preview() { Play(Emoticon::Types::girl_1, {}); }

 private:
  Routine Fly(Vec2 from);
  Curve curveX, curveY, curveScale;  // as functions of the elapsed share of `duration`
  Ref<Image> emoticonImage;
  Ref<SceneObject> endTarget;
  COMPONENT(EarnedEmoticonPopup, Popup, duration, curveX, curveY, curveScale, emoticonImage, endTarget,
            Preview)
};

}  // namespace Viza
