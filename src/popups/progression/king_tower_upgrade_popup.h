#pragma once
#include <functional>
#include <vector>

#include "core/popups/popup.h"
#include "engine/draw/image.h"
#include "engine/draw/label.h"
#include "rules/towers/tower_types.h"

namespace Viza {

/// Celebrates a king's new level, and waits for a tap; then he rises out of sight. While a finger rests on
/// it, everything goes twice as fast.
class KingTowerUpgradePopup : public FullPopup, public ITouchUp {
 public:
  /// The player's record holds the new level already.
  void Setup(KingTowerType kingTowerType, std::function<void()> onClose);

  // ---- What its animation calls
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
  std::vector<Ref<Image>> lights;  // behind him, in his colour
  Ref<Label> classNumberText;
  std::function<void()> OnCloseAction;
  bool inputAllowed = false;  // the level has been seen
  COMPONENT(KingTowerUpgradePopup, FullPopup, kingTowerImage, kingTowerCoverImage, lights, classNumberText,
            OnAnimationFinised, RequestClose, Preview)
};

}  // namespace Viza
