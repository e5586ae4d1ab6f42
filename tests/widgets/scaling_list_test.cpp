#include "engine/motion/animator.h"
#include "fixtures/one_world.h"
#include "widgets/scaling_list/f_scroll_rect.h"
#include "widgets/scaling_list/scroll_item_logics.h"

namespace Viza {
namespace {

/// A view 1000 units wide, with three items. The distance between the middles of two neighbours is 400.
class ScalingLists : public OneWorld {
 protected:
  struct Item : FScrollItem {
    std::string log;
    void OpenItem() override { log += "open "; }
    void SetupLogic() override {
      baseRect = &Object().AddChild("box");
      AddLogic<ScrollScaleLogic>();
      AddLogic<ShakeEventLogic>(0.6f, std::make_unique<OpenTowerEventLogic>(*this));
    }
  };
  ScalingLists() {
    AddTemplate("Page", R"x(<Canvas><FScrollRect horizontal="true" size="1000 300">
        <HorizontalGroup anchor="fill-left" spacing="200"><Add component="ContentFitter" fits-height="false"/>
          <Image size="200 200"/><Image size="200 200"/><Image size="200 200"/>
        </HorizontalGroup></FScrollRect></Canvas>)x");
    list = Instantiate("Page").GetHereOrBelow<FScrollRect>();
    for (SceneObject* child : list->content->Children()) items.push_back(&child->Add<Item>());
    list->OnItemViewed.Add(list, [this] { log += "viewed "; });
    list->OnAllItemViewed.Add(list, [this] { log += "all"; });
    list->Init();
    RunFrames();
  }
  std::string ScalesInPercent() const {
    std::string sizes;
    for (const Item* item : items) sizes += std::to_string(std::lround(item->Object().scale.x * 100)) + " ";
    return sizes;
  }
  FScrollRect* list;
  std::vector<Item*> items;
  std::string log;
};

TEST_F(ScalingLists, EnlargeAndCountTheItemInTheMiddle) {
  EXPECT_EQ(ScalesInPercent(), "130 100 100 ");
  EXPECT_EQ(log, "viewed ");
  NextInput().MouseDown({});  // while the button is held, the list can stay between two items
  // The first item is 205 away from the middle, and the second 195. An item counts as viewed within 200,
  // which is four fifths of a quarter of the view.
  list->SetPosition(205);
  RunFrames();
  EXPECT_EQ(ScalesInPercent(), "105 107 100 ");
  EXPECT_EQ(log, "viewed viewed ");
  list->SetFocus(2);
  RunFrames(100);
  EXPECT_EQ(ScalesInPercent(), "100 100 130 ");
  EXPECT_EQ(log, "viewed viewed viewed all");
  list->SetFocus(0);
  RunFrames(100);
  EXPECT_EQ(list->ViewedCount(), 3) << "each item should only count once";
  list->Clear();
  EXPECT_EQ(list->ViewedCount(), 0);
}

TEST_F(ScalingLists, NeverRestBetweenTwoItems) {
  const Vec2 middle = Camera::Main().WorldToScreen(list->Object().WorldPosition());
  NextInput().MouseDown(middle);
  RunFrames();
  for (int i = 1; i <= 10; ++i) {
    NextInput().MouseMove(middle - Vec2{i * 12.0f, 0});
    RunFrames();
  }
  NextInput().MouseUp(middle - Vec2{120, 0});
  RunFrames(100);
  EXPECT_EQ(ScalesInPercent(), "100 130 100 ");
}

TEST_F(ScalingLists, SnapToAnItemAfterATouchOrAWheelTurn) {
  const Vec2 middle = Camera::Main().WorldToScreen(list->Object().WorldPosition());
  list->SetFocus(1);
  while (list->Position() < 201) RunFrames();
  NextInput().MouseDown(middle);
  RunFrames();
  NextInput().MouseUp(middle);
  RunFrames(100);
  EXPECT_EQ(ScalesInPercent(), "100 130 100 ");
  NextInput().wheel = 1;
  RunFrames(100);
  EXPECT_EQ(ScalesInPercent(), "130 100 100 ");
}

TEST_F(ScalingLists, StopMovingWhileTouched) {
  const Vec2 middle = Camera::Main().WorldToScreen(list->Object().WorldPosition());
  list->SetFocus(1);
  while (list->Position() < 100) RunFrames();
  NextInput().MouseDown(middle);
  RunFrames();
  const float held = list->Position();
  RunFrames(20);
  EXPECT_EQ(list->Position(), held);
  NextInput().MouseUp(middle);
  RunFrames(100);
  EXPECT_EQ(ScalesInPercent(), "130 100 100 ");
}

TEST_F(ScalingLists, KeepTheirPositionWhenResized) {
  list->SetPosition(400);
  RunFrames(3);
  for (const float width : {700.0f, 1500.0f, 1000.0f}) {
    list->Object().SetSize({width, 300});
    for (int frame = 0; frame < 30; ++frame) {
      RunFrames();
      EXPECT_NEAR(list->Position(), 400, 0.5f) << "width " << width << ", frame " << frame;
    }
  }
}

TEST_F(ScalingLists, ViewOnlyOneItemInAWideWindow) {
  list->Object().SetSize({3'400, 300});
  list->SetPosition(1);
  RunFrames(3);
  EXPECT_EQ(ScalesInPercent(), "130 100 100 ");
  EXPECT_EQ(list->ViewedCount(), 1);
}

TEST_F(ScalingLists, ShakeAndOpenTheViewedItemOnce) {
  const Vec2& place = items[0]->BaseRect().GetOrAddRect().position;
  RunFrames(10);
  EXPECT_NE(place, Vec2());
  EXPECT_EQ(items[0]->log, "");
  RunFrames(13);
  EXPECT_EQ(items[0]->log, "open ") << "the item should open after two thirds of the time";
  RunFrames(20);
  EXPECT_NEAR(place.x, 0, 0.01f);
  list->SetPosition(20);
  RunFrames(50);
  EXPECT_EQ(items[0]->log, "open ") << "the item should only open once";
  EXPECT_EQ(items[1]->log, "");
}

TEST_F(ScalingLists, OpenTheViewedItemDespiteALongFrame) {
  RunFrames(15);
  world.RunFrame(0.33f);  // longer than the rest of the item's shaking
  RunFrames(20);
  EXPECT_EQ(items[0]->log, "open ");
}

}  // namespace
}  // namespace Viza
