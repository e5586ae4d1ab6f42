#include "widgets/tabs/tab_group.h"

#include "core/popups/toast_message.h"
#include "fixtures/one_world.h"
#include "widgets/tabs/tab_button.h"

namespace Viza {
namespace {

class TabGroups : public OneWorld {
 protected:
  TabGroups() {
    SetScreenSize({1080, 1920});
    AddTemplate("Page", R"x(
      <Canvas>
        <HorizontalGroup name="tabs" size="900 120"><Add component="TabGroup" pages="Pages" selected="0"/>
          <TabButton size="260 120"/><TabButton size="260 120"/><TabButton size="260 120" disabled="true"/>
        </HorizontalGroup>
        <Object name="Pages"><Object name="a"/><Object name="b"/><Object name="c"/></Object>
      </Canvas>)x");
    page = &Instantiate("Page");
    group = page->Find("tabs")->Get<TabGroup>();
    group->onTabSelected.Add(group, [this](int index) { log += std::to_string(index); });
    RunFrames(2);
  }
  std::string VisiblePages() const {
    std::string names;
    for (const SceneObject* object : page->Find("Pages")->Children())
      if (object->IsActiveInScene()) names += object->name;
    return names;
  }
  TabButton& Button(std::size_t index) const { return *group->Object().Child(index)->Get<TabButton>(); }
  SceneObject* page;
  TabGroup* group;
  std::string log;
};

TEST_F(TabGroups, ShowThePageOfTheTabThatWasTapped) {
  EXPECT_EQ(VisiblePages(), "a");
  for (const std::size_t tab : {0, 1}) Button(tab).onTabDeselected.Add(group, [this] { log += "left "; });
  Tap(Button(1).Object());
  EXPECT_EQ(VisiblePages(), "b");
  EXPECT_EQ(Button(1).sprite, group->tabActive);
  EXPECT_EQ(Button(0).sprite, group->tabIdle);
  Tap(Button(1).Object());
  EXPECT_EQ(log, "0left 11");
}

TEST_F(TabGroups, RefuseDisabledAndUnusableTabs) {
  Button(2).onDisabledTabClicked.Add(group, [this] { log += "refused "; });
  Tap(Button(2).Object());
  EXPECT_EQ(log, "0refused ");
  group->TabUsableCond = [] { return false; };
  Tap(Button(1).Object());
  group->SetTabs(1);
  EXPECT_EQ(VisiblePages(), "a");
}

TEST_F(TabGroups, DoNotSelectATabInPreparation) {
  ToastMessage::SetOrigin({"ToastMessage"});
  AddTemplate("ToCome", R"x(<Canvas><Object name="tabs" component="TabGroup" selected="0" size="900 120">
      <TabButton size="260 120" at="-300 0"/><PreparingTabButton size="260 120"/></Object></Canvas>)x");
  const SceneObject& tabs = *Instantiate("ToCome").Find("tabs");
  const auto& buttons = tabs.Get<TabGroup>()->TabButtons();
  RunFrames(2);
  ASSERT_EQ(buttons.size(), 2u);
  buttons[1]->Click();
  EXPECT_EQ(buttons[0]->sprite, tabs.Get<TabGroup>()->tabActive);
  EXPECT_EQ(buttons[1]->sprite, tabs.Get<TabGroup>()->tabIdle);
}

TEST_F(TabGroups, ShowContentSharedBySeveralTabs) {
  SceneObject &firstTabContent = NewObject("first"), &both = NewObject("both");
  group->additionalTabContents = {{0, {&firstTabContent, &both}}, {1, {&both}}};
  group->SetTabs(1);
  EXPECT_FALSE(firstTabContent.IsActiveInScene());
  EXPECT_TRUE(both.IsActiveInScene());
  group->SetTabs(7);  // there is no tab 7
  EXPECT_EQ(log, "01");
}

}  // namespace
}  // namespace Viza
