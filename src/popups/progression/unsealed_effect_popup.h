#pragma once
#include <functional>
#include <vector>

#include "core/popups/popup.h"
#include "engine/draw/image.h"
#include "engine/draw/label.h"
#include "engine/motion/curve.h"
#include "rules/player_types.h"

namespace Viza {

/// Announces features of the lobby that have just opened: each flies to its place there.
class UnsealedEffectPopup : public Popup {
 public:
  /// One after the other; then the popup closes. The call comes when a feature has reached its place.
  Routine PlayFx(std::vector<SealedContentsTypes> types, std::function<void(SealedContentsTypes)> onFinished);
  void OnCreated() override;
  void OnEscapeButtonClicked() override {}
  void Preview() { Bind(SealedContentsTypes::SevenDaysMission); }

 private:
  void Bind(SealedContentsTypes type);
  Routine Fly(Vec2 target);

  float duration = 1;
  Curve curveX, curveY, curveScale;  // over a share of that time
  Ref<SceneObject> root, labels;
  Ref<Label> contentsTitleLabel;
  Ref<Image> contentsIcon;
  COMPONENT(UnsealedEffectPopup, Popup, duration, curveX, curveY, curveScale, root, labels,
            contentsTitleLabel, contentsIcon, Preview)
};

}  // namespace Viza
