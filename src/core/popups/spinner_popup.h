#pragma once
#include <functional>
#include <memory>

#include "core/popups/popup.h"

namespace Viza {

/// Blocks touches while a request runs. It becomes visible after a short delay, because most replies come so
/// soon that the screen would flicker.
class SpinnerPopup : public Popup {
 public:
  static constexpr float kShowDelaySeconds = 0.2f;  // must match animations/waiting.xml

  /// Closes the spinner when no owner of `token` is left.
  void CloseWhenReleased(const std::shared_ptr<void>& token) { m_token = token; }

  float rotateSpeed = 150;  // degrees per second, clockwise

  void OnCreated() override;
  void OnFrame() override;
  void OnEscapeButtonClicked() override {}

 private:
  Ref<SceneObject> spinnerTransform;
  std::weak_ptr<void> m_token;
  COMPONENT(SpinnerPopup, Popup, spinnerTransform, rotateSpeed)
};

/// Covers the screen until the returned function is called, or until all copies of that function are
/// destroyed.
std::function<void()> ShowSpinner();

}  // namespace Viza
