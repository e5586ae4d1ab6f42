#pragma once
#include <functional>

#include "engine/draw/canvas.h"
#include "engine/ui/pointer.h"
#include "engine/ui/selection.h"

namespace Viza {

class PopupBackCover;

/// Anything on the popup stack: a popup, or the cover behind it.
class PopupComponent : public Component, public ITouchDown, public ISelectable {
 public:
  static constexpr const char* TagStr = "Popup";

  int ComponentID = 0;              // assigned by the manager, a new one for each opening
  bool OnlyButtonClosable = false;  // a touch outside does not close it
  std::function<void()> OnOpenRequested, OnCloseRequested;

  /// Called by the manager.
  void Open();
  /// Asks the manager, through `OnCloseRequested`, to close this popup.
  virtual void Close();
  bool IsOpen() const { return Opened; }

  void SetOrder(int order);
  int GetOrder() const;
  void SetCover(PopupBackCover* cover);

  /// False if another popup or a cover is selected.
  virtual bool IsSelected() const;
  /// Called when this popup has opened, and when it is in front after another one has closed.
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

/// Closes the component, unless it is null.
void CloseSafely(PopupComponent* component);

}  // namespace Viza
