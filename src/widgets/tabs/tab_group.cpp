#include "widgets/tabs/tab_group.h"

#include <algorithm>

#include "core/objects/engine_extensions.h"
#include "rules/constants/lobby.h"
#include "widgets/tabs/tab_button.h"

namespace Viza {

REGISTER_COMPONENT(TabGroup);

void TabGroup::OnCreated() {
  SceneObject* parent = Object().Parent();
  SceneObject* shown = parent && !pages.empty() ? parent->Find(pages) : nullptr;
  if (shown) objectsToSwap.assign(shown->Children().begin(), shown->Children().end());
}

void TabGroup::OnStarted() {
  if (!selectedTab && selected >= 0) SetTabs(selected);
}

bool TabGroup::IsReady() const { return std::ssize(buttons) >= Constants::decksCount; }

void TabGroup::Subscribe(TabButton& button) {
  buttons.emplace_back(&button);
  if (!selectedTab) button.sprite = tabIdle;
}

void TabGroup::SetTabs(int selectedIndex) {
  if (selectedIndex < 0 || selectedIndex >= static_cast<int>(buttons.size())) return;
  OnTabSelected(*buttons[static_cast<std::size_t>(selectedIndex)]);
}

void TabGroup::OnTabSelected(TabButton& button) {
  if (TabUsableCond && !TabUsableCond()) return;
  button.sprite = tabActive;
  const auto found = std::ranges::find(buttons, &button, &Ref<TabButton>::Get);
  const int index = found == buttons.end() ? -1 : static_cast<int>(found - buttons.begin());
  Swap(index);
  const Ref<TabButton> former = std::exchange(selectedTab, &button);
  if (former && former != selectedTab) former->Deselect();
  button.Select();
  ResetTabs();
  onTabSelected.Raise(index);
}

void TabGroup::Swap(int index) {
  for (std::size_t i = 0; i < objectsToSwap.size(); ++i)
    EngineExtensions::SetActiveSafetly(objectsToSwap[i], static_cast<int>(i) == index);
  for (const bool shows : {false, true})  // hides first, because an object can belong to several tabs
    for (const TabContents& tab : additionalTabContents)
      if ((tab.Index == index) == shows)
        for (const Ref<SceneObject>& object : tab.Contents) EngineExtensions::SetActiveSafetly(object, shows);
}

void TabGroup::OnTabEnter(TabButton& button) {
  ResetTabs();
  if (tabHover && selectedTab.Get() != &button) button.sprite = tabHover;
}

void TabGroup::ResetTabs() {
  for (const Ref<TabButton>& button : buttons)
    if (button && button != selectedTab) button->sprite = tabIdle;
}

}  // namespace Viza
