/*
 * Feeds finger and mouse input into a page and checks which objects hear of it, in what order, and
 * what becomes of clicks and the selection. Input is queued on NextInput and takes effect when a
 * frame runs, so the pointer helpers do both. Listener components append a word per callback to a
 * log, which tests take and compare, while buttons are judged by their state and a click counter.
 * The last tests look at the input state alone, without a page.
 */
#include "engine/ui/pointer.h"

#include "engine/clock.h"
#include "engine/draw/camera.h"
#include "engine/draw/canvas.h"
#include "engine/draw/canvas_group.h"
#include "engine/ui/button.h"
#include "engine/ui/input.h"
#include "engine/ui/touch_area.h"
#include "fixtures/one_world.h"

namespace Engine {

class Listener : public Component, public ITouchDown, public ITouchUp, public ITapped, public IHovered {
 public:
  std::string log;
  void OnTouchDown(PointerEvent&) override { log += "down "; }
  void OnTouchUp(PointerEvent&) override { log += "up "; }
  void OnTapped(PointerEvent&) override { log += "tap "; }
  void OnTouchEnter(PointerEvent&) override { log += "enter "; }
  void OnTouchExit(PointerEvent&) override { log += "exit "; }
  COMPONENT(Listener, Component, log)
};
REGISTER_COMPONENT(Listener);

class DragListener : public Listener, public IDraggable {
 public:
  bool ignoresDragThreshold = false;
  void OnDragPossible(PointerEvent& event) override {
    log += "possible ";
    // The event carries the answer back: the handler decides, before any movement, whether the
    // drag must first cover a distance.
    event.usesDragThreshold = !ignoresDragThreshold;
  }
  void OnDragBegin(PointerEvent&) override { log += "begin "; }
  void OnDragMove(PointerEvent&) override { log += "move "; }
  void OnDragEnd(PointerEvent&) override { log += "end "; }
  COMPONENT(DragListener, Listener, ignoresDragThreshold)
};
REGISTER_COMPONENT(DragListener);

namespace {

/// A window in which one pixel is one canvas unit. Each test runs twice: with a finger and with the mouse.
class Pointers : public OneWorld, public ::testing::WithParamInterface<bool> {
 protected:
  Pointers() {
    SetScreenSize({1080, 1920});
    AddTemplate("Page", R"x(
      <Canvas>
        <Image name="back" anchor="fill" component="Listener"/>
        <Image name="list" size="600 600" component="DragListener">
          <Button name="button" size="300 120" at="0 200"><Image name="icon" size="50 50"/></Button>
          <Image name="row" size="300 120" at="0 -200" takes-touches="false"/>
        </Image>
      </Canvas>)x");
    page = &Instantiate("Page");
    button = page->Find("list/button")->Get<Button>();
    back = page->Find("back")->Get<Listener>();
    list = page->Find("list")->Get<DragListener>();
    button->onClick.Add(button, [this] { ++clicks; });
    RunFrames();
  }
  void PressPointer(Vec2 at) {
    GetParam() ? NextInput().FingerDown(7, at) : NextInput().MouseDown(at);
    RunFrames();
  }
  void MovePointer(Vec2 to) {
    GetParam() ? NextInput().FingerMove(7, to) : NextInput().MouseMove(to);
    RunFrames();
  }
  void ReleasePointer(Vec2 at) {
    if (GetParam()) {
      // Lifting a finger carries no position, so the finger has to move there first.
      NextInput().FingerMove(7, at);
      NextInput().FingerUp(7);
    } else {
      NextInput().MouseUp(at);
    }
    RunFrames();
  }
  // Also empties the log, so that the next comparison sees only new entries.
  static std::string TakeLog(Listener* listener) { return std::exchange(listener->log, {}); }

  // These follow from the template, with the canvas centre at (540, 960). The button's middle,
  // covered by the icon, is 200 above it; onList is 200 below, where the row lets touches through
  // to the list. The list reaches from 240 to 840 in x, so `outside` hits only the back image.
  const Vec2 onButton{540, 1160}, onList{540, 760}, outside{100, 100};
  SceneObject* page;
  Button* button;
  Listener* back;
  DragListener* list;
  int clicks = 0;
};
INSTANTIATE_TEST_SUITE_P(TouchAndMouse, Pointers, ::testing::Bool(),
                         [](const auto& info) { return info.param ? "Touch" : "Mouse"; });

TEST_P(Pointers, TappingAnIconClicksAndSelectsItsButton) {
  PressPointer(onButton);
  EXPECT_TRUE(button->IsPressed());
  EXPECT_EQ(Selection::Current(), &button->Object());
  EXPECT_EQ(clicks, 0);
  ReleasePointer(onButton);
  EXPECT_EQ(clicks, 1);
  EXPECT_FALSE(button->IsPressed());

  PressPointer(outside);
  EXPECT_EQ(Selection::Current(), nullptr);
  ReleasePointer(outside);
  // A finger stops hovering when it lifts, while the mouse stays over the image, so only touch
  // logs an exit.
  EXPECT_EQ(TakeLog(back), GetParam() ? "enter down up tap exit " : "enter down up tap ");
  EXPECT_EQ(clicks, 1);
}

TEST_P(Pointers, TouchesUpdateTheSelectionInTheSameFrame) {
  struct SelectionRecorder : Component {
    std::vector<bool> seen;
    void OnFrame() override {
      // Records only in frames in which a touch begins. One entry per press, true and then false,
      // shows that the selection had changed before this component's OnFrame.
      if (CurrentInput().HasTouchBegan()) seen.push_back(Selection::Current() != nullptr);
    }
  };
  auto& watcher = NewObject("watcher").Add<SelectionRecorder>();
  RunFrames();
  for (const Vec2 at : {onButton, outside}) {
    PressPointer(at);
    ReleasePointer(at);
  }
  EXPECT_EQ(watcher.seen, (std::vector<bool>{true, false}));
}

TEST_P(Pointers, ReleasingOutsideTheButtonIsNoClick) {
  // An enabled list would take the movement as a drag and release the button early, as the next
  // test shows.
  list->SetEnabled(false);
  PressPointer(onButton);
  MovePointer(outside);
  EXPECT_TRUE(button->IsPressed());
  ReleasePointer(outside);
  EXPECT_FALSE(button->IsPressed());
  EXPECT_EQ(clicks, 0);
}

TEST_P(Pointers, DraggingAListReleasesThePressedButton) {
  PressPointer(onButton);
  EXPECT_EQ(TakeLog(list), "enter possible ") << "the press itself should go to the button";
  MovePointer(onButton + Vec2{0, 10});
  EXPECT_TRUE(button->IsPressed()) << "a small movement must not release the button";
  MovePointer(onButton + Vec2{0, 40});
  EXPECT_FALSE(button->IsPressed());
  MovePointer(outside);
  ReleasePointer(outside);
  EXPECT_EQ(clicks, 0);
  // There is no "up", because the button took the press and the list only the drag. The move by 10
  // pixels left no entry, and releasing where the pointer already is adds no further move.
  EXPECT_EQ(TakeLog(list), "begin move exit move end ");
}

TEST_P(Pointers, ADragThatAsksForNoThresholdBeginsAtOnce) {
  list->ignoresDragThreshold = true;
  PressPointer(onList);
  MovePointer(onList + Vec2{1, 0});
  ReleasePointer(onList + Vec2{1, 0});
  // Only the start is compared, since a finger's log may go on with an exit. No tap comes between
  // "up" and "end".
  EXPECT_TRUE(TakeLog(list).starts_with("enter down possible begin move up end "));
}

TEST_P(Pointers, DisabledOrCoveredButtonsAreNotClicked) {
  const auto tap = [this] {
    PressPointer(onButton);
    ReleasePointer(onButton);
    return std::exchange(clicks, 0);
  };
  EXPECT_EQ(tap(), 1);
  button->interactable = false;
  EXPECT_EQ(tap(), 0);
  EXPECT_EQ(Selection::Current(), nullptr);
  button->Click();
  EXPECT_EQ(clicks, 0);
  button->interactable = true;

  auto& group = page->Find("list")->Add<CanvasGroup>();
  group.interactable = false;
  EXPECT_EQ(tap(), 0);
  group.interactable = true;
  group.blocksTouches = false;
  // Cleared so that a tap found in the log must come from the next touch.
  TakeLog(back);
  EXPECT_EQ(tap(), 0);
  EXPECT_NE(back->log.find("tap"), std::string::npos) << "the touch should reach the object behind";
  group.blocksTouches = true;

  // A canvas with a higher order gets the touch, although it comes first in the tree.
  SceneObject& cover = NewObject("cover");
  cover.MakeFirstSibling();
  cover.Add<Canvas>().SetOrder(5);
  cover.Add<Image>().colour = kTransparent;
  EXPECT_EQ(tap(), 0);
  cover.Get<Canvas>()->SetEnabled(false);
  EXPECT_EQ(tap(), 1);
}

TEST_P(Pointers, ObjectsOfTheWorldLieBehindTheInterface) {
  SceneObject& die = NewObject("die");
  die.SetLocalPosition({0, 1});
  die.Add<TouchArea>().area = {1, 1};
  // The point lies in the icon, which spans 1135 to 1185 in y, and also on the die, as one unit of
  // the world is 192 pixels here.
  const Vec2 at{540, 960 + 192};
  const auto under = FindTouchTargets(at);
  ASSERT_GE(under.size(), 3u);
  EXPECT_EQ(under.front(), page->Find("list/button/icon"));
  EXPECT_EQ(under.back(), &die);
}

TEST_P(Pointers, ButtonsCanBeDestroyedByTheirOwnClick) {
  button->onClick.Add(button, [this] { Destroy(&button->Object()); });
  PressPointer(onButton);
  ReleasePointer(onButton);
  RunFrames(2);
  EXPECT_EQ(Selection::Current(), nullptr);
  // The button's object is gone by now, so the pointer to it must not be used, and the second tap
  // is judged by the click counter alone.
  PressPointer(onButton);
  ReleasePointer(onButton);
  EXPECT_EQ(clicks, 1);
}

using Inputs = OneWorld;

TEST_F(Inputs, QuickTapsBetweenFramesAreReportedOnce) {
  NextInput().FingerDown(3, {1, 2});
  NextInput().FingerUp(3);
  RunFrames();
  EXPECT_TRUE(CurrentInput().HasTouchBegan());
  RunFrames();
  EXPECT_TRUE(CurrentInput().touches.empty());
}

TEST_F(Inputs, WithoutMultiTouchOnlyTheFirstFingerExists) {
  Input input;
  for (const bool multi : {true, false}) {
    input = {.multiTouch = multi};
    input.FingerDown(10, {});
    input.FingerDown(20, {});
    EXPECT_EQ(input.touches.size(), multi ? 2u : 1u);
  }
  input = {};
  for (const int finger : {10, 20}) input.FingerDown(finger, {});
  // Stands for the end of a frame. A finger that lifts in the frame in which it came down is still
  // listed, as the quick tap shows, and would leave no free index.
  input.ClearEvents();
  input.FingerUp(10);
  input.FingerDown(30, {});
  EXPECT_EQ(input.touches.front().finger, 30) << "the new finger should take the free index";
}

}  // namespace
}  // namespace Engine
