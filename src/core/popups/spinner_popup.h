#pragma once
#include <functional>
#include <memory>

#include "core/popups/popup.h"

namespace Viza {

/// Asks the player to wait. It takes his touches at once, but shows itself only when the answer takes its
/// time: most come so soon that the screen would blink. It closes only when the code that opened it closes
/// it, or has forgotten it.
class SpinnerPopup : public Popup {
 public:
  static constexpr float kUnseenSeconds = 0.2f;  // as long as in animations/waiting.xml

  /// As long as anybody holds the reason.
  void WaitFor(const std::shared_ptr<void>& reason) { m_reason = reason; }

  float rotateSpeed = 150;  // degrees a second, clockwise

  void OnCreated() override;
  void OnFrame() override;
  void OnEscapeButtonClicked() override {}

 private:
  Ref<SceneObject> spinnerTransform;
  std::weak_ptr<void> m_reason;
  COMPONENT(SpinnerPopup, Popup, spinnerTransform, rotateSpeed)
};

/// Covers the screen until what it returns is called, once or more, or until nobody is left who could call
/// it. A server call does so on each outcome:
///
///     const auto stopWaiting = ShowSpinner();
///     LobbyComponent::RequestAttendance(id, [=](const auto& reply) { … }, onError, stopWaiting);
std::function<void()> ShowSpinner();

}  // namespace Viza
