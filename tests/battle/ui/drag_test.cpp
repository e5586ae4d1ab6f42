#include "battle/ui/canvas_fixture.h"
#include "battle/ui/field/battle_views.h"
#include "engine/draw/camera.h"
#include "engine/ui/input.h"

namespace Viza {
namespace {

/// The whole battle's screen: the field with the interface over it.
class DragTest : public CanvasTest {
 protected:
  DragTest() {
    SceneObject& field = Instantiate("battle/Field");
    Begin();
    views = field.Get<BattleViews>();
    views->Watch(*battle);
    for (const int column : {1, 3})
      battle->Player.VizaField.PlaceNormalTower({1, column}, VizaType::Wind, 1, VizaCreationType::Default);
    Frames(60);
  }
  Vec2 ScreenPlace(int column) const {
    const Vec2 place = battle->Player.VizaField.FindSlot({1, column})->place;
    return Camera::Main().WorldToScreen(views->Ground().ToWorld() * Pixels(place));
  }
  BattleViews* views;
};

TEST_F(DragTest, ADieIsMergedByDraggingItOntoAnother) {
  NextInput().MouseDown(ScreenPlace(1));
  Frames();
  NextInput().MouseMove(ScreenPlace(2));
  Frames(5);
  EXPECT_TRUE(battle->Player.VizaField.GetNormalTowerFromSlot({1, 1})->dragging);
  NextInput().MouseMove(ScreenPlace(3));
  Frames(30);
  NextInput().MouseUp(ScreenPlace(3));
  Frames();
  EXPECT_EQ(battle->Player.VizaField.GetNormalTowerFromSlot({1, 1}), nullptr);
  EXPECT_EQ(battle->Player.VizaField.GetNormalTowerFromSlot({1, 3})->dotCount, 2);
}

}  // namespace
}  // namespace Viza
