#pragma once
#include <functional>
#include <string>
#include <vector>

#include "engine/component_type.h"
#include "engine/draw/sprite.h"
#include "engine/event.h"

namespace Viza {

class TabButton;

/// Objects that are shown with the tab at this place.
struct TabContents {
  int Index = 0;
  std::vector<Ref<SceneObject>> Contents;
};

/// A row of tab buttons of which one is selected. The buttons below it join by themselves.
///
///     <HorizontalGroup>
///       <Add component="TabGroup" pages="Pages" selected="0" on-tab-selected="OnTab"/>
///       <TabButton style="tab-button"><Label style="tab-text" text="…"/></TabButton>…
///     </HorizontalGroup>
///     <Object name="Pages"><Object/>…</Object>
class TabGroup : public Component {
 public:
  Sprite tabIdle{"tab/off"}, tabHover, tabActive{"tab/on"};  // no hover sprite: it looks idle
  std::string pages;  // the object beside the group whose children it shows, one for each tab
  int selected = -1;  // at the start
  std::vector<Ref<SceneObject>> objectsToSwap;  // by the tab's place
  std::vector<TabContents> additionalTabContents;
  Event<int> onTabSelected;             // the place; also when the selected tab is chosen again
  std::function<bool()> TabUsableCond;  // false: no tab can be selected now

  /// The deck strip waits until all of its five tabs are there.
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
