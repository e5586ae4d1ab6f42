#include "lobby/quests/main_quest_button.h"

#include "engine/ui/layout.h"
#include "fixtures/in_the_lobby.h"
#include "lobby/quests/quest_pointer.h"
#include "lobby/quests/quest_type_extension.h"
#include "lobby/scene/guide_target_component.h"
#include "lobby/scene/main_scene.h"
#include "rules/quests/quest_kinds.h"
#include "rules/title_data.h"

namespace Viza {
namespace {

using MainQuests = InTheLobby;

TEST_F(MainQuests, HaveAPlaceInTheLobbyWhereTheyAreDone) {
  for (const MainQuest& quest : TitleData::instance().questBundle().mainQuests)
    EXPECT_TRUE(MainScene::Instance()->FocusPanelItem(GetTypeString(quest.type))) << NameOf(quest.type);
}

/// The hand that points at an object becomes its child. The object must not be a LayoutGroup, which would
/// move the hand like one more item.
TEST_F(MainQuests, DoNotPointAtLayoutGroups) {
  for (const auto* place : AllActiveIn<GuideTargetComponent>(world.GetStage().ActiveScene()))
    EXPECT_FALSE(place->Object().Get<LayoutGroup>()) << place->GetPanelTypeStrings().front();
}

TEST_F(MainQuests, PointAtTheirPlaceUntilTheNextTouch) {
  std::vector<MainQuestButton*> buttons;
  world.GetStage().ActiveScene().CollectHereAndBelow(buttons);
  auto& pointer = *buttons.at(0)->Object().GetHereOrBelow<QuestPointer>();
  const auto isPointerVisible = [&] { return pointer.Object().Get<Image>()->colour.a > 0.5f; };
  EXPECT_FALSE(isPointerVisible());
  Tap(buttons[0]->Object());
  Wait(0.5f);
  EXPECT_TRUE(isPointerVisible());
  Tap(Vec2{20, 900});
  Wait(0.5f);
  EXPECT_FALSE(isPointerVisible());
}

}  // namespace
}  // namespace Viza
