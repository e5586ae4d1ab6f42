#pragma once
#include <memory>

#include "core/popups/popup_component.h"
#include "engine/motion/animator.h"

namespace Viza {

/// Base of the game's popups. Their templates are in assets/templates/popups. Popups are pooled, so each
/// opening must replace the values of the previous one.
class Popup : public PopupComponent {
 public:
  Event<> onOpen, onClose;  // listeners added in code are removed when the popup closes

  virtual bool isFullScreen() const { return false; }
  virtual void OnEscapeButtonClicked() { Close(); }

  void OnCreated() override;
  void OnStarted() override;
  void CloseByManager() override;

 protected:
  /// Like Engine::CallAfter, but the call is dropped when the popup closes, because the pool may reuse the
  /// popup.
  void CallAfter(float seconds, std::function<void()> call) {
    Engine::CallAfter(m_callOwner.get(), seconds, std::move(call));
  }

  Ref<Animator> animator;  // plays its state "Close" when the popup closes

 private:
  Routine DestroyPopup();
  RoutineHandle m_routine;
  std::unique_ptr<Referable> m_callOwner = std::make_unique<Referable>();
  COMPONENT(Popup, PopupComponent, onOpen, onClose)
};

/// A popup that covers the whole screen. The scene hides its main canvas meanwhile.
class FullPopup : public Popup {
 public:
  bool isFullScreen() const override { return true; }
  COMPONENT(FullPopup, Popup)
};

}  // namespace Viza
