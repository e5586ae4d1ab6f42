#pragma once
#include <functional>
#include <string>
#include <vector>

#include "engine/component_type.h"
#include "engine/draw/sprite.h"
#include "engine/event.h"

namespace Viza {

class TabButton;

/// Objects that are visible while the tab with this index is selected.
struct TabContents {
  int Index = 0;
  std::vector<Ref<SceneObject>> Contents;
};

/// A row of tab buttons, one of which is selected. The buttons below this object register themselves.
///
///     <HorizontalGroup>
///       <Add component="TabGroup" pages="Pages" selected="0" on-tab-selected="OnTab"/>
///       <TabButton style="tab-button"><Label style="tab-text" text="…"/></TabButton>…
///     </HorizontalGroup>
///     <Object name="Pages"><Object/>…</Object>
class TabGroup : public Component {
 public:
  // without tabHover, hovering doesn't change a tab
  Sprite tabIdle{"tab/off"}, tabHover, tabActive{"tab/on"};
  std::string pages;  // the name of an object next to the group; its children are the pages
  int selected = -1;  // index at the start; -1: none
  std::vector<Ref<SceneObject>> objectsToSwap;  // the pages: one object for each tab
  std::vector<TabContents> additionalTabContents;
  Event<int> onTabSelected;             // the index; also raised when the selected tab is tapped again
  std::function<bool()> TabUsableCond;  // returns false while no tab can be selected

  /// Whether there are tabs for all of the player's decks yet.
  bool IsReady() const;

  const std::vector<Ref<TabButton>>& TabButtons() const { return buttons; }

  void SetTabs(int selectedIndex);
  void Swap(int index);
  void Subscribe(TabButton& button);
  void OnTabSelected(TabButton& button);
  void OnTabEnter(TabButton& button);
  void OnTabExit(TabButton&) { ResetTabs(); }
  void ResetTabs();

  void OnCreated() override;
  void OnStarted() override;

 private:
  std::vector<Ref<TabButton>> buttons;
  Ref<TabButton> selectedTab;
  COMPONENT(TabGroup, Component, tabIdle, tabHover, tabActive, pages, selected, objectsToSwap, onTabSelected,
            SetTabs)
};

}  // namespace Viza
