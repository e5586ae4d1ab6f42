#pragma once
#include <memory>

#include "core/popups/popup_component.h"
#include "engine/motion/animator.h"

namespace Viza {

/// Base of the game's popups. A class needs a template popups/CLASS.xml, and operations that its openers call
/// to fill it. It is pooled: every opening sets all its fields anew.
class Popup : public PopupComponent {
 public:
  Event<> onOpen, onClose;  // listeners go at each closing

  virtual bool isFullScreen() const { return false; }
  /// Whoever sits at a keyboard expects this key to close what lies on top.
  virtual void OnEscapeButtonClicked() { Close(); }

  void OnCreated() override;
  void OnStarted() override;
  void CloseByManager() override;

 protected:
  /// The engine's, for this use of the popup: whoever opens it next hears nothing of it.
  void CallAfter(float seconds, std::function<void()> call) {
    Engine::CallAfter(m_thisUse.get(), seconds, std::move(call));
  }

  Ref<Animator> animator;  // a state "Close" plays before the popup goes

 private:
  Routine DestroyPopup();
  RoutineHandle m_routine;
  std::unique_ptr<Referable> m_thisUse = std::make_unique<Referable>();
  COMPONENT(Popup, PopupComponent, onOpen, onClose)
};

/// A popup that covers the whole screen: the scene behind it rests.
class FullPopup : public Popup {
 public:
  bool isFullScreen() const override { return true; }
  COMPONENT(FullPopup, Popup)
};

}  // namespace Viza
