#pragma once
#include <functional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

#include "core/popups/popup.h"

namespace Viza {

/// The stack of a scene's popups. By default, each popup opens above the others.
class PopupManager : public Referable {
 public:
  static constexpr int kOrderInFront = -1;
  static constexpr int kDefaultCoverAlpha = -1;

  PopupManager(SceneObject* popupRoot, int baseOrder) : m_popupRoot(popupRoot), m_baseOrder(baseOrder) {}

  /// Reports the new number of open full-screen popups.
  Event<int> ChangedFullPopup;

  /// Opens the popup with this name from the global pools. `onOpened` is called when the popup is on the
  /// stack.
  template <class T>
  T& OpenUI(std::string_view componentName, std::function<void(T&)> onOpened = {},
            int popupOrder = kOrderInFront, int coverAlpha = kDefaultCoverAlpha) {
    SceneObject& object = TakeFromPool(componentName);
    T* popup = object.Get<T>();
    if (!popup)
      throw std::runtime_error("popup " + std::string(componentName) + " isn't a " +
                               std::string(ClassName<T>()));
    OpenPopup(
        *popup, componentName,
        [&] {
          if (onOpened) onOpened(*popup);
        },
        popupOrder, coverAlpha);
    return *popup;
  }

  void Close(int componentID);
  void ClosePopupLately();  // closes the front popup
  void CloseAll();
  /// Clears the stack when its scene ends, without closing the popups.
  void Release() { m_popupComponents.clear(); }

  PopupComponent* Peek() const {
    return m_popupComponents.empty() ? nullptr : m_popupComponents.back().component.Get();
  }
  Popup* GetPopupLately() const { return dynamic_cast<Popup*>(Peek()); }
  PopupComponent* Search(int componentID) const;
  /// The open popups of a class, the front one first.
  template <class T>
  std::vector<T*> GetPopups() const {
    std::vector<T*> found;
    for (auto at = m_popupComponents.rbegin(); at != m_popupComponents.rend(); ++at)
      if (T* popup = dynamic_cast<T*>(at->component.Get())) found.push_back(popup);
    return found;
  }

  /// Called when a touch has ended. Closes the front popup if the touch was outside it, unless it is
  /// OnlyButtonClosable.
  void OnTouchScreen();

 private:
  struct Entry {
    Ref<PopupComponent> component;
    bool closing = false;  // it is being closed, so another Close is ignored
  };
  void Close(int componentID, std::string_view sound);
  static SceneObject& TakeFromPool(std::string_view componentName);
  void OpenPopup(PopupComponent& popup, std::string_view name, const std::function<void()>& setUp, int order,
                 int alpha);
  PopupBackCover& OpenCover(std::string_view targetName, int popupOrder, int coverAlpha);
  void OpenPopupComponent(PopupComponent& component, const std::function<void()>& setUp, int popupOrder);
  void BlockAccidentalTaps(const PopupComponent& changed);
  int GenerateOrder() const;
  void ChangeFullPopupCount(const PopupComponent& component, int change);

  std::vector<Entry> m_popupComponents;  // the front one last
  Ref<SceneObject> m_popupRoot;
  int m_baseOrder;
  int m_fullPopupCount = 0;
};

}  // namespace Viza
