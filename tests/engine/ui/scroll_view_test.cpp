/*
 * Drives a scroll view and a recycling list with simulated drags, taps and wheel turns and checks
 * where they come to rest. Positions grow from 0 at the top to the content's height minus the
 * view's, and pulling the content up raises them. The second half is about a list that creates
 * rows only for visible items: its tests change Data, run a frame so that the rows follow, and
 * then compare the rows with the position.
 */
#include "engine/ui/scroll_view.h"

#include "engine/ui/button.h"
#include "engine/ui/recycling_list.h"
#include "fixtures/one_world.h"

namespace Engine {
namespace {

/// Simulates a pointer in a window in which one pixel is one canvas unit. The tests put a list of 600 x 600
/// in its middle.
class Scrolling : public OneWorld {
 protected:
  Scrolling() { SetScreenSize({1080, 1920}); }
  void PressMouse(Vec2 at) { NextInput().MouseDown(at), RunFrames(); }
  void MoveMouse(Vec2 to) { NextInput().MouseMove(to), RunFrames(); }
  void ReleaseMouse(Vec2 at) { NextInput().MouseUp(at), RunFrames(); }
  // Ends with the mouse still held at `to`, so that tests can examine that state; ReleaseMouse
  // lets go. The way is spread over ten frames, so a drag of 100 moves 10 pixels in each.
  void Drag(Vec2 from, Vec2 to) {
    PressMouse(from);
    for (int i = 1; i <= 10; ++i) MoveMouse(from + (to - from) * (0.1f * static_cast<float>(i)));
  }
  const Vec2 middle{540, 960};
};

class Page : public Component, public IDraggable {
 public:
  int drags = 0;
  void OnDragBegin(PointerEvent&) override { ++drags; }
  void OnDragMove(PointerEvent&) override {}
  COMPONENT(Page, Component)
};
REGISTER_COMPONENT(Page);

class ScrollViews : public Scrolling {
 protected:
  ScrollViews() {
    AddTemplate("Page", R"x(
      <Canvas component="Page">
        <ScrollView name="view" size="600 600">
          <VerticalGroup anchor="fill-top" size="0 1500"><Button name="button" size="600 600"/></VerticalGroup>
        </ScrollView>
      </Canvas>)x");
    SceneObject& root = Instantiate("Page");
    page = root.Get<Page>();
    view = root.Find("view")->Get<ScrollView>();
    button = root.Find("view/VerticalGroup/button")->Get<Button>();
    button->onClick.Add(button, [this] { ++clicks; });
    RunFrames(2);
  }
  Page* page;
  ScrollView* view;
  Button* button;
  int clicks = 0;
};

TEST_F(ScrollViews, FollowTheFingerThenSlowDownAndStopAtTheEnd) {
  EXPECT_EQ(view->MaxPosition(), 900);
  Drag(middle, middle + Vec2{0, 100});
  // The position can be lower than 100, because scrolling begins only after 24 pixels.
  EXPECT_NEAR(view->Position(), 100, 24);
  ReleaseMouse(middle + Vec2{0, 100});
  EXPECT_EQ(clicks, 0);  // a drag isn't a tap
  RunFrames(5);
  EXPECT_GT(view->Position(), 110);
  RunFrames(300);
  const float rest = view->Position();
  EXPECT_EQ(view->Velocity(), 0);
  RunFrames();
  EXPECT_EQ(view->Position(), rest);

  // Four pulls of 700 are far more than the 900 available, so the list must end exactly at its
  // limit.
  for (int i = 0; i < 4; ++i) {
    Drag(middle, middle + Vec2{0, 700});
    ReleaseMouse(middle + Vec2{0, 700});
  }
  RunFrames(300);
  EXPECT_EQ(view->Position(), 900);
}

/// A tap that stops a fast list must not open the row that the player happens to hit.
TEST_F(ScrollViews, DoNotClickARowWhenATapStopsThem) {
  Drag(middle, middle + Vec2{0, 200});
  ReleaseMouse(middle + Vec2{0, 200});
  RunFrames(3);
  int presses = 0;
  button->onPress.Add(button, [&] { ++presses; });
  // The list is still moving, with the button under the pointer. This tap may only stop it: not
  // even onPress may fire.
  Tap(middle);
  const float stopped = view->Position();
  RunFrames(10);
  EXPECT_EQ(view->Position(), stopped);
  EXPECT_EQ(presses + clicks, 0);
  Tap(middle);
  EXPECT_EQ(clicks, 1);

  // Pulls back down, which keeps the button under the pointer, then waits until the speed is 100
  // or less but not yet 0.
  Drag(middle, middle - Vec2{0, 100});
  ReleaseMouse(middle - Vec2{0, 100});
  while (std::abs(view->Velocity()) > 100) RunFrames();
  ASSERT_NE(view->Velocity(), 0);
  Tap(middle);
  EXPECT_EQ(clicks, 2) << "the list moved so slowly that the player could aim";
}

TEST_F(ScrollViews, SpringBackAfterAPullBeyondTheEnd) {
  int released = 0;
  view->onOverscrolled.Add(view, [&](int sign) { released = sign; });
  Drag(middle, middle - Vec2{0, 500});
  // Beyond the end, the content follows only part of the way: 500 pixels of pointer movement give
  // between 100 and 250.
  EXPECT_LT(view->Position(), -100);
  EXPECT_GT(view->Position(), -250);
  ReleaseMouse(middle - Vec2{0, 500});
  // The sign tells the ends apart: 1 is the start, and the wheel test gets -1 at the far end.
  EXPECT_EQ(released, 1);
  RunFrames(100);
  EXPECT_EQ(view->Position(), 0);
}

TEST_F(ScrollViews, PassHorizontalDragsToThePage) {
  // The movement is mostly sideways, so the view leaves the drag to the page above it in the tree.
  // It gains no speed, so the tap afterwards is a click.
  Drag(middle, middle + Vec2{300, 20});
  ReleaseMouse(middle + Vec2{300, 20});
  EXPECT_EQ(page->drags, 1);
  EXPECT_EQ(view->Position(), 0);
  Tap(middle);
  EXPECT_EQ(clicks, 1);
}

TEST_F(ScrollViews, IgnoreTheWheelWhileAFingerHoldsThem) {
  Drag(middle, middle + Vec2{0, 100});
  // Holding still takes away the speed, so after the release only the wheel could still move the
  // list.
  RunFrames(60);
  const float held = view->Position();
  NextInput().wheel = -2;
  RunFrames(10);
  ReleaseMouse(middle + Vec2{0, 100});
  RunFrames(60);
  EXPECT_NEAR(view->Position(), held, 1);
}

TEST_F(ScrollViews, ScrollWithTheWheelButNotBeyondTheEnds) {
  NextInput().MouseMove(middle);
  NextInput().wheel = -2;
  RunFrames(100);
  // A wheel of -2 scrolls by 520, which is 260 per step. The -20 below would add 5200 and is cut
  // off at 900.
  EXPECT_EQ(view->Position(), 520);
  int pulled = 0;
  view->onOverscrolled.Add(view, [&](int end) { pulled += end; });
  NextInput().wheel = -20;
  RunFrames(100);
  EXPECT_EQ(view->Position(), 900);
  // Running into the end is no pull; only a turn that starts at the end counts.
  EXPECT_EQ(pulled, 0);
  NextInput().wheel = -1;
  RunFrames(100);
  EXPECT_EQ(view->Position(), 900);
  EXPECT_EQ(pulled, -1) << "scrolling on at the end should request more rows";
  view->content->SetSize({600, 300});
  RunFrames(100);
  NextInput().wheel = -1;
  RunFrames();
  EXPECT_EQ(pulled, -1) << "the content fits, so there is nothing to scroll";
}

// ---- Recycling lists

/// Names each row after its number in `Data`. With `fitsRows`, the number is also the row's height.
class NumberList : public RecyclingList {
 public:
  ListItems<int> Data{*this};
  int createdRows = 0;
  SceneObject& CreateViewsHolder(int index) override {
    ++createdRows;
    return RecyclingList::CreateViewsHolder(index);
  }
  // Runs again when a holder is reused for another item, so it has to set everything that depends
  // on the item, including the height.
  void UpdateViewsHolder(ViewsHolder& holder) override {
    const int number = Data[holder.itemIndex];
    holder.root->name = std::to_string(number);
    if (fitsRows) holder.root->SetSize({600, static_cast<float>(number)});
  }
  COMPONENT(NumberList, RecyclingList)
};
REGISTER_COMPONENT(NumberList);

class RecyclingLists : public Scrolling {
 protected:
  NumberList& CreateList(const std::string& attributes = "") {
    AddTemplate("Row", R"x(<Object size="600 100"/>)x");
    AddTemplate("Page", R"x(<Canvas><NumberList name="list" size="600 600" row="Row" )x" + attributes +
                            "/></Canvas>");
    return *Instantiate("Page").Find("list")->Get<NumberList>();
  }
  static std::vector<int> Sequence(int first, int count, int step = 1) {
    std::vector<int> numbers;
    for (int i = 0; i < count; ++i) numbers.push_back(first + i * step);
    return numbers;
  }
  /// Returns the number at the top of the view, and how far above the top its row begins.
  static std::pair<std::string, int> TopRow(const NumberList& list) {
    // Relies on the holders being ordered from top to bottom, so that the first row ending below
    // the position is the top one. Row positions are negative downwards, hence the minus. At
    // position 1040, the row from 1000 to 1100 gives {"10", 40}. Without rows, the result is an
    // empty name and 0.
    for (const ViewsHolder& holder : list.Holders()) {
      const float top = -holder.root->GetOrAddRect().position.y, next = top + holder.root->Size().y;
      if (next > list.Position()) return {holder.root->name, static_cast<int>(list.Position() - top)};
    }
    return {};
  }
};

TEST_F(RecyclingLists, CreateRowsOnlyForVisibleItems) {
  NumberList& list = CreateList();
  list.Data.ResetItems(Sequence(0, 1000));  // before the list's first frame
  RunFrames();
  EXPECT_EQ(list.MaxPosition(), 100'000 - 600);
  EXPECT_EQ(TopRow(list), std::pair(std::string("0"), 0));
  for (int i = 0; i < 40; ++i) {
    list.SetPosition(static_cast<float>(i) * 1234);
    RunFrames();
  }
  // At most 7 rows of 100 can show in a height of 600, which leaves one spare. Without reuse, 40
  // jumps would create far more.
  EXPECT_LE(list.createdRows, 8);
  list.ScrollTo(999);
  RunFrames();
  // The last item can't reach the top, since the position stops at 99400, where row 994 begins.
  EXPECT_EQ(TopRow(list).first, "994");
  list.Data.Clear();
  RunFrames();
  EXPECT_TRUE(list.Holders().empty());
  EXPECT_EQ(list.Position(), 0);
}

TEST_F(RecyclingLists, KeepVisibleRowsInPlaceDuringInsertions) {
  NumberList& list = CreateList();
  list.Data.ResetItems(Sequence(0, 50));
  RunFrames();
  list.SetPosition(1040);
  RunFrames();
  list.Data.InsertItems(0, Sequence(100, 7));
  RunFrames();
  // The same item stays at the top although its index went from 10 to 17, so removing index 17
  // takes away that very row.
  EXPECT_EQ(TopRow(list), std::pair(std::string("10"), 40));
  list.Data.RemoveItems(17);
  RunFrames();
  EXPECT_EQ(TopRow(list).first, "11");
}

TEST_F(RecyclingLists, StackRowsOfDifferentHeights) {
  NumberList& list = CreateList(R"(fits-rows="true" spacing="10")");
  list.Data.ResetItems(Sequence(50, 40, 10));
  RunFrames();
  EXPECT_EQ(TopRow(list), std::pair(std::string("50"), 0));
  EXPECT_EQ(list.Holders()[2].root->GetOrAddRect().position.y, -(50 + 10 + 60 + 10));
  list.ScrollTo(39);  // the height of that row isn't known yet
  RunFrames();
  EXPECT_EQ(list.Holders().back().root->name, "440");
  EXPECT_EQ(list.Position(), list.MaxPosition());
}

TEST_F(RecyclingLists, KeepVisibleRowsInPlaceWhenGrowingUpwards) {
  NumberList& list = CreateList(R"(fits-rows="true" grows-up="true")");
  const auto lowest = [&] {
    SceneObject& row = *list.Holders().back().root;
    return std::pair(row.name, -row.GetOrAddRect().position.y - list.Position());
  };
  list.Data.ResetItems({50, 60});
  RunFrames();
  EXPECT_EQ(lowest(), std::pair(std::string("60"), 540.0f));  // rows that don't fill the view are at its end
  list.Data.InsertItems(0, Sequence(100, 20, 10));
  list.Data.Append(70);
  RunFrames();
  EXPECT_EQ(lowest(), std::pair(std::string("70"), 530.0f));  // a list scrolled to its end stays there

  // Away from the end, appending must no longer pull the view along, and the 20 rows inserted
  // above, 790 high in all, must not push it.
  list.SetPosition(list.Position() - 700);
  RunFrames();
  const auto read = lowest();
  list.Data.InsertItems(0, Sequence(30, 20));
  list.Data.Append(80);
  RunFrames();
  EXPECT_EQ(lowest(), read);
  list.Data.RemoveItems(0, 5);
  RunFrames();
  EXPECT_EQ(lowest(), read);
}

TEST_F(RecyclingLists, CanShrinkWhileBeingDragged) {
  NumberList& list = CreateList(R"(grows-up="true")");
  list.Data.ResetItems(Sequence(0, 50));
  RunFrames();
  Drag(middle, middle + Vec2{0, -300});
  // The mouse is still held while the content shrinks to 800, so the position has to drop from
  // about 4100 to the new maximum of 200.
  list.Data.ResetItems(Sequence(100, 8));
  RunFrames();
  EXPECT_EQ(list.Position(), list.MaxPosition());
  EXPECT_EQ(list.Holders().back().root->name, "107");
}

TEST_F(RecyclingLists, FillTheLinesOfAGrid) {
  NumberList& list = CreateList(R"(columns="3" spacing="20" padding="0 0 0 30")");
  // Replaces the row template before the first frame creates rows. Three of 180 and two gaps of 20
  // need 580 of the 600.
  AddTemplate("Row", R"x(<Object size="180 100"/>)x");
  list.Data.ResetItems(Sequence(0, 7));
  RunFrames();
  // Item 4 is in the middle of the second line, so x is 0 and y is 30 of padding + 100 + 20. Item
  // 6 begins the third line, 120 lower.
  EXPECT_EQ(list.Holders()[4].root->GetOrAddRect().position, (Vec2{0, -150}));
  EXPECT_EQ(list.Holders()[6].root->GetOrAddRect().position.y, -270);
}

}  // namespace
}  // namespace Engine
