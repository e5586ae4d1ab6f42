#pragma once
#include <map>
#include <string>
#include <string_view>

#include "engine/component_type.h"
#include "engine/ui/pointer.h"
#include "engine/ui/scroll_view.h"
#include "lobby/frame/page_type.h"

namespace Viza {

class MainScene;
class ScrollTargetContent;

/// Base of the lobby's pages. It keeps the places of the page that others can lead to, follows the player's
/// record, and hears when the page comes into view.
class BasePanel : public Component, public ITapped, public ITouchDown {
 public:
  Viza::PageType PageType() const { return m_pageType; }
  bool IsCurrent() const { return active; }

  /// A page calls it once it wants to hear of the player's record.
  virtual void Init();
  /// The place with this key; null when it isn't on this page. A page that scrolls brings it into view.
  virtual ScrollTargetContent* ScrollTo(std::string_view key, bool immediately);
  void ScrollToTop();
  void BindPanelContents(ScrollTargetContent& target);

  virtual void OnPlayerDataChanged();
  virtual void OnSelectDeckIndexChanged(int) {}
  virtual void OnTierChanged(int, int) {}
  virtual void OnLevelChanged(int, int) {}
  virtual void OnTrophyRoadChanged() {}
  /// Gives up what is under way on the page; false when there is nothing.
  virtual bool CancelWhatIsOpen() { return false; }
  void OnCancelClick() { CancelWhatIsOpen(); }  // a tap beside everything on the page
  virtual void OnPanelChanged(bool isCurrent) { active = isCurrent; }
  virtual void OnPanelVisible(bool isVisible);

  void OnCreated() override;
  void OnTapped(PointerEvent&) override { OnCancelClick(); }
  void OnTouchDown(PointerEvent&) override {}

 protected:
  explicit BasePanel(Viza::PageType pageType) : m_pageType(pageType) {}
  /// How far to scroll for a part of the page to lie in the middle, or with its upper edge at the top when it
  /// is too long for that.
  float GetScrollContentRectPosition(const SceneObject& target) const;

  Ref<ScrollView> scroll;    // none where the page stands still
  Ref<MainScene> mainScene;  // none where the page is shown by itself
  bool active = false;       // the strip rests on it, or moves to it
  bool visible = false;

 private:
  const Viza::PageType m_pageType;
  bool subscribePlayerData = false;
  std::map<std::string, Ref<ScrollTargetContent>, std::less<>> panels;
  COMPONENT(BasePanel, Component, scroll)
};

}  // namespace Viza
