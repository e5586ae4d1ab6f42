#pragma once
#include <functional>

#include "core/popups/popup.h"

namespace Viza {

/// Asks the player to wait. It closes only when the code that opened it closes it.
class SpinnerPopup : public Popup {
 public:
  float rotateSpeed = 150;  // degrees a second, clockwise

  void OnCreated() override;
  void OnFrame() override;
  void OnEscapeButtonClicked() override {}

 private:
  Ref<SceneObject> spinnerTransform;
  COMPONENT(SpinnerPopup, Popup, spinnerTransform, rotateSpeed)
};

/// Covers the screen until what it returns is called, once or more. A server call does so on each outcome:
///
///     const auto stopWaiting = ShowSpinner();
///     LobbyComponent::RequestAttendance(id, [=](const auto& reply) { … }, onError, stopWaiting);
std::function<void()> ShowSpinner();

}  // namespace Viza
