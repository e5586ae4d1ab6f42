#include "battle/ui/canvas_fixture.h"
#include "battle/ui/field/battle_views.h"
#include "core/components/world_text.h"

namespace Viza {
namespace {

/// How many monsters on the own road tell their hit points when they are so far along it.
class Crowd : public CanvasTest {
 protected:
  std::ptrdiff_t NumbersAt(std::vector<float> distances) {
    SceneObject& field = Instantiate("battle/Field");
    Begin();
    field.Get<BattleViews>()->Watch(*battle);
    MonsterManager& road = battle->Player.MonsterManager;
    for (const float distance : distances) {
      road.Spawn(MonsterType::Normal, Owner::Player, 1'000'000, 1);
      road.Monsters().back()->SetDistance(distance);
    }
    Frames(3);
    std::vector<WorldText*> texts;
    field.GetAllBelow(texts);
    return std::ranges::count_if(texts, [](const WorldText* text) { return text->Enabled(); });
  }
};

TEST_F(Crowd, MonstersApartAllTellTheirHitPoints) { EXPECT_EQ(NumbersAt({1, 2, 3}), 3); }
TEST_F(Crowd, NoNumberCoversAnother) { EXPECT_EQ(NumbersAt({1, 2.9f, 2.95f, 3}), 2); }

}  // namespace
}  // namespace Viza
