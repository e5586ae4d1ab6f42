#pragma once
#include "core/popups/popup.h"
#include "engine/draw/image.h"
#include "engine/motion/curve.h"
#include "rules/rewards/emoticon_types.h"
#include "rules/rewards/reward_types.h"

namespace Viza {

/// Shows a new emoticon that flies to the lobby's tab for the deck page. It starts where it was earned. The
/// popup closes itself afterwards.
class EarnedEmoticonPopup : public Popup {
 public:
  float duration = 1;

  void Play(Emoticon::Types emoticon, Vec2 from);
  void OnCreated() override;
  void OnEscapeButtonClicked() override {}
  void Preview() { Play(Emoticon::Types::girl_1, {}); }

 private:
  Routine Fly(Vec2 from);
  Curve curveX, curveY, curveScale;  // their input is the elapsed share of `duration`
  Ref<Image> emoticonImage;
  Ref<SceneObject> endTarget;
  COMPONENT(EarnedEmoticonPopup, Popup, duration, curveX, curveY, curveScale, emoticonImage, endTarget,
            Preview)
};

}  // namespace Viza
