#pragma once
#include "core/popups/popup.h"

namespace Viza {

/// Asks the player to wait. It closes only when the code that opened it closes it.
class SpinnerPopup : public Popup {
 public:
  float rotateSpeed = 150;  // degrees a second, clockwise

  void OnCreated() override;
  void OnFrame() override;

 private:
  Ref<SceneObject> spinnerTransform;
  COMPONENT(SpinnerPopup, Popup, spinnerTransform, rotateSpeed)
};

}  // namespace Viza
