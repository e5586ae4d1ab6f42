#pragma once
#include <map>
#include <string>
#include <string_view>

#include "engine/component_type.h"
#include "engine/ui/pointer.h"
#include "engine/ui/scroll_view.h"
#include "lobby/scene/page_type.h"

namespace Viza {

class MainScene;
class ScrollTargetContent;

/// Base of the lobby's pages. It knows the page's sections, to which other code can scroll.
class BasePanel : public Component, public ITapped, public ITouchDown {
 public:
  Viza::PageType PageType() const { return m_pageType; }
  bool IsCurrent() const { return active; }

  /// Subscribes to changes of the player's data. Pages call this when they are ready for the changes.
  virtual void Init();
  /// Returns the section with this key, or null if it isn't on this page. If the section is in the page's
  /// scroll view, also scrolls to it.
  virtual ScrollTargetContent* ScrollTo(std::string_view key, bool immediately);
  void ScrollToTop();
  void BindPanelContents(ScrollTargetContent& target);

  virtual void OnPlayerDataChanged();
  virtual void OnSelectDeckIndexChanged(int) {}
  virtual void OnTierChanged(int, int) {}
  virtual void OnLevelChanged(int, int) {}
  virtual void OnTrophyRoadChanged() {}
  /// Closes an open menu or cancels the current action on the page. Returns false if there was neither.
  virtual bool TryCloseMenuOrCancel() { return false; }
  void OnCancelClick() { TryCloseMenuOrCancel(); }  // called for a tap outside of all widgets
  virtual void OnPanelChanged(bool isCurrent) { active = isCurrent; }
  virtual void OnPanelVisible(bool isVisible);

  void OnCreated() override;
  void OnTapped(PointerEvent&) override { OnCancelClick(); }
  void OnTouchDown(PointerEvent&) override {}

 protected:
  explicit BasePanel(Viza::PageType pageType) : m_pageType(pageType) {}
  /// Returns the scroll position at which `target` is as near as possible to the middle of the view. If
  /// `target` is too long for the view, its upper edge is at the top.
  float GetScrollContentRectPosition(const SceneObject& target) const;

  Ref<ScrollView> scroll;    // null if the page doesn't scroll
  Ref<MainScene> mainScene;  // null if only this page is drawn, as by `make picture`
  bool active = false;       // this is the current page, even if it is still moving into view
  bool visible = false;      // a part of the page is in view

 private:
  const Viza::PageType m_pageType;
  bool subscribePlayerData = false;
  std::map<std::string, Ref<ScrollTargetContent>, std::less<>> panels;
  COMPONENT(BasePanel, Component, scroll)
};

}  // namespace Viza
