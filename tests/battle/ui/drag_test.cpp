#include "battle/ui/canvas_fixture.h"
#include "battle/ui/field/battle_views.h"
#include "engine/draw/camera.h"
#include "engine/ui/input.h"
#include "rules/towers/viza_type.h"

namespace Viza {
namespace {

/// The whole screen of a battle: the field, with the interface in front of it.
class DragTest : public CanvasTest {
 protected:
  DragTest() {
    SceneObject& field = Instantiate("battle/Field");
    StartBattleWithCanvas();
    views = field.Get<BattleViews>();
    views->SetBattle(*battle);
    for (const int column : {1, 3})
      battle->Player.VizaField.PlaceNormalTower({1, column}, VizaType::Wind, 1, VizaCreationType::Default);
    RunFrames(60);
  }
  Vec2 SlotScreenPosition(int column) const {
    const Vec2 place = battle->Player.VizaField.FindSlot({1, column})->centre;
    return Camera::Main().WorldToScreen(views->PictureRoot().ToWorld() * ToCanvasUnits(place));
  }
  BattleViews* views;
};

TEST_F(DragTest, ADieIsMergedByDraggingItOntoAnother) {
  NextInput().MouseDown(SlotScreenPosition(1));
  RunFrames();
  NextInput().MouseMove(SlotScreenPosition(2));
  RunFrames(5);
  EXPECT_TRUE(battle->Player.VizaField.GetNormalTowerFromSlot({1, 1})->dragging);
  SetScreenSize({1920, 1080});  // the window is resized during the drag
  RunFrames();
  NextInput().MouseMove(SlotScreenPosition(3));
  RunFrames(30);
  NextInput().MouseUp(SlotScreenPosition(3));
  RunFrames();
  EXPECT_EQ(battle->Player.VizaField.GetNormalTowerFromSlot({1, 1}), nullptr);
  EXPECT_EQ(battle->Player.VizaField.GetNormalTowerFromSlot({1, 3})->dotCount, 2);
}

struct AnyWindow : CanvasTest, testing::WithParamInterface<Vec2> {};

TEST_P(AnyWindow, ContainsTheFieldsAndAllButtons) {
  const auto isInside = [](const Affine& toWorld, Vec2 place) {
    const Vec2 window = ScreenSize();
    return Box{0, 0, window.x, window.y}.Contains(Camera::Main().WorldToScreen(toWorld * place));
  };
  for (const auto& [canvasName, mode] : {std::pair{"battle/GameUICanvas", GameMode::Battle},
                                         {"battle/MirrorUICanvas", GameMode::Mirror},
                                         {"battle/CoopUICanvas", GameMode::Coop},
                                         {"battle/DungeonUICanvas", GameMode::Dungeon}}) {
    SCOPED_TRACE(canvasName);
    const BattleViews& views = *Instantiate("battle/Field").Get<BattleViews>();
    StartBattleWithCanvas(canvasName, mode);
    SetScreenSize(GetParam());
    RunFrames(2);
    for (const Player* side : battle->sides)
      for (const VizaField::Slot& slot : side->VizaField.VizaSlots())
        EXPECT_TRUE(isInside(views.PictureRoot().ToWorld(), ToCanvasUnits(slot.centre)));
    for (const Button* button : FindWidgets<Button>()) {
      if (!button->Object().IsActiveInScene()) continue;
      const Box box = button->Object().LocalBox();
      for (const Vec2 corner : {Vec2{box.x, box.y}, Vec2{box.x + box.width, box.y + box.height}})
        EXPECT_TRUE(isInside(button->Object().ToWorld(), corner)) << button->Object().name;
    }
  }
}
INSTANTIATE_TEST_SUITE_P(Sizes, AnyWindow,
                         testing::Values(Vec2{1080, 1440}, Vec2{1080, 2400}, Vec2{2560, 700}, Vec2{270, 1400},
                                         Vec2{270, 480}));

}  // namespace
}  // namespace Viza
