#pragma once
#include <functional>
#include <vector>

#include "core/popups/popup.h"
#include "engine/draw/image.h"
#include "engine/draw/label.h"
#include "rules/towers/tower_types.h"

namespace Viza {

/// Celebrates a king's new level. After the animation it waits for a tap, and then the king rises out of
/// sight. While the screen is touched, the animation runs twice as fast.
class KingTowerUpgradePopup : public FullPopup, public ITouchUp {
 public:
  /// The player's record must already contain the new level.
  void Setup(KingTowerType kingTowerType, std::function<void()> onClose);

  // The animation calls these two functions.
  void OnAnimationFinised() { inputAllowed = true; }
  void RequestClose() { Close(); }

  void OnTouchDown(PointerEvent& touch) override;
  void OnTouchUp(PointerEvent& touch) override;
  void OnCreated() override;
  void OnEscapeButtonClicked() override { TriggerGoingUp(); }
  void CloseByManager() override;
  void Preview();

 private:
  void SetSpeed(float factor) { animator->speed = factor; }
  void TriggerGoingUp();

  Ref<Image> kingTowerImage, kingTowerCoverImage;
  std::vector<Ref<Image>> lights;  // behind the king, in his colour
  Ref<Label> classNumberText;
  std::function<void()> OnCloseAction;
  bool inputAllowed = false;  // set when the level has been shown
  COMPONENT(KingTowerUpgradePopup, FullPopup, kingTowerImage, kingTowerCoverImage, lights, classNumberText,
            OnAnimationFinised, RequestClose, Preview)
};

}  // namespace Viza
