#pragma once
#include <functional>

#include "engine/draw/canvas.h"
#include "engine/ui/pointer.h"
#include "engine/ui/selection.h"

namespace Viza {

class PopupBackCover;

/// Anything on the popup stack: a popup or the cover behind it.
class PopupComponent : public Component, public ITouchDown, public ISelectable {
 public:
  static constexpr const char* TagStr = "Popup";

  int ComponentID = 0;              // given by the manager, never reused
  bool OnlyButtonClosable = false;  // a touch outside does not close it
  std::function<void()> OnOpenRequested, OnCloseRequested;

  /// The manager opens it. Whoever must know sets what is requested.
  void Open();
  /// The usual way for a popup to close itself: the manager has set what is requested here.
  virtual void Close();
  bool IsOpened() const { return Opened; }

  void SetOrder(int order);
  int GetOrder() const;
  void SetCover(PopupBackCover* cover);

  /// Whether the last touch was inside: on this object, or on one of its controls.
  virtual bool IsSelected() const;
  /// It came to the front.
  virtual void OnFocused();
  virtual void OpenByManager() {}
  virtual void CloseByManager();

  void OnCreated() override;
  bool CanBeSelected() const override { return true; }
  void OnTouchDown(PointerEvent&) override;

 protected:
  Ref<Canvas> canvas;

 private:
  friend class PopupManager;
  bool Opened = false;
  Ref<PopupComponent> m_cover;
  COMPONENT(PopupComponent, Component, OnlyButtonClosable, Close)
};

/// Closes what may be absent or gone.
void CloseSafely(PopupComponent* component);

}  // namespace Viza
