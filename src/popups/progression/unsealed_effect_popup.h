#pragma once
#include <functional>
#include <vector>

#include "core/popups/popup.h"
#include "engine/draw/image.h"
#include "engine/draw/label.h"
#include "engine/motion/curve.h"
#include "rules/player_types.h"

namespace Viza {

/// Announces features that the player has just unlocked. The icon of a feature flies to its
/// SealedContentsComponent in the lobby, if there is one.
class UnsealedEffectPopup : public Popup {
 public:
  /// Announces the features one after the other, then closes the popup. `onFinished` is called after each
  /// announcement.
  Routine PlayFx(std::vector<SealedContentsTypes> types, std::function<void(SealedContentsTypes)> onFinished);
  void OnCreated() override;
  void OnEscapeButtonClicked() override {}
  void Preview() { Bind(SealedContentsTypes::SevenDaysMission); }

 private:
  void Bind(SealedContentsTypes type);
  Routine Fly(Vec2 target);

  float duration = 1;
  Curve curveX, curveY, curveScale;  // their input is the elapsed share of `duration`
  Ref<SceneObject> root, labels;
  Ref<Label> contentsTitleLabel;
  Ref<Image> featureIcon;
  COMPONENT(UnsealedEffectPopup, Popup, duration, curveX, curveY, curveScale, root, labels,
            contentsTitleLabel, featureIcon, Preview)
};

}  // namespace Viza
