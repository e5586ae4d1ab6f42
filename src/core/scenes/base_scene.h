#pragma once
#include <string_view>
#include <vector>

#include "core/popups/popup_manager.h"
#include "core/scenes/scene_cache.h"
#include "core/scenes/scene_event_bus.h"

namespace Viza {

class UseDiaPopup;

enum class PageType { Shop = 1, Deck, Battle, Guild, Leaderboard, Event };

/// Base of the scenes' controllers. It provides the scene's popups, event bus and cache.
class BaseScene : public Component {
 public:
  // ---- Popups. Without `popupName`, opens the popup named after the class T. `onOpened` fills it.
  template <class T>
  T& OpenPopup(std::function<void(T&)> onOpened = {}, int popupOrder = PopupManager::kOrderInFront,
               int coverAlpha = PopupManager::kDefaultCoverAlpha) {
    return m_popups->OpenUI<T>(ClassName<T>(), std::move(onOpened), popupOrder, coverAlpha);
  }
  template <class T>
  T& OpenPopup(std::string_view popupName, std::function<void(T&)> onOpened = {},
               int popupOrder = PopupManager::kOrderInFront,
               int coverAlpha = PopupManager::kDefaultCoverAlpha) {
    return m_popups->OpenUI<T>(popupName, std::move(onOpened), popupOrder, coverAlpha);
  }
  Popup* GetCurrentPopup() const { return m_popups->GetPopupLately(); }
  void CloseCurrentPopup() { m_popups->ClosePopupLately(); }
  void CloseAllPopups() { m_popups->CloseAll(); }
  template <class T>
  std::vector<T*> GetPoups() const {
    return m_popups->GetPopups<T>();
  }
  /// Asks the player before diamonds are spent. `popupDetailText` contains {0} for the amount.
  void OpenDiamondUsePopup(std::string_view popupDetailText, int diamondAmount,
                           std::function<void()> onConfirm,
                           std::function<void(UseDiaPopup&)> setupPopup = {});

  /// Sets `scene` to this scene if it has the type T, and otherwise to null. Returns whether it has the type.
  template <class T>
  bool TryCast(T*& scene) {
    scene = dynamic_cast<T*>(this);
    return scene != nullptr;
  }

  SceneEventBus& EventBus() { return m_eventBus; }
  SceneCache& Cache() { return m_cache; }
  int CanvasSortingOrder() const { return canvas->order; }
  float CanvasWidth() const { return canvas->Object().Size().x; }
  float CanvasHeight() const { return canvas->Object().Size().y; }

  // ---- Functions that scenes can override
  virtual bool IsIdle() const { return false; }
  virtual PageType CurrentPage() const { return PageType::Battle; }
  virtual void OnEscapeButtonClicked() {}
  /// Whether the window may close now. Returns false if the scene asks the player for confirmation first.
  virtual bool RequestClose() { return true; }
  virtual void ChangedHasNewMessage(bool) {}

  void OnCreated() override;
  void OnDestroyed() override;

 protected:
  Ref<Canvas> canvas;  // the main canvas, with a child "Popups"

 private:
  // Hides the main canvas while a full-screen popup covers it.
  void OnFullPopupsChanged(int count) { canvas->SetEnabled(count < 1); }

  std::unique_ptr<PopupManager> m_popups;
  SceneEventBus m_eventBus;
  SceneCache m_cache;
  int bindInputActionID = 0;
  COMPONENT(BaseScene, Component, canvas)
};

}  // namespace Viza
