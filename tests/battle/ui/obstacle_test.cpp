#include "battle/core/gimmicks/gimmick_base.h"
#include "battle/ui/canvas_fixture.h"
#include "battle/ui/field/hit_numbers.h"
#include "battle/ui/towers/gimmick_info.h"

namespace Viza {
namespace {

TEST_F(CanvasTest, ObstaclePanelShowsHowToBreakItAndItsItem) {
  StartBattleWithCanvas();
  const struct {
    Gimmick::Types type;
    int hp;
    ItemTypes item;
    std::vector<std::string> shown, hidden;
  } cases[] = {
      {Gimmick::Types::Rock,
       2,
       ItemTypes::Soul3,
       {"Rock(2)", "It gets destroyed when towers are merged nearby.", "Earn 450 souls."},
       {"2"}},
      {Gimmick::Types::SteelBlock,
       4,
       ItemTypes::None,
       {"Steel Block", "4", "It gets destroyed when towers of level 4 are merged nearby."},
       {"Earn 450 souls."}},
  };
  for (const auto& [type, hp, item, shown, hidden] : cases) {
    const auto gimmick = GimmickBase::Make(type);
    gimmick->Init({.Type = type, .ItemType = item, .HP = hp}, battle->Player, {});
    canvas->GimmickInfo->OpenWithFieldGimmick(gimmick.get());
    RunFrames(20);
    for (const std::string& text : shown) EXPECT_TRUE(ShowsText(canvas->GimmickInfo->Object(), text)) << text;
    for (const std::string& text : hidden)
      EXPECT_FALSE(ShowsText(canvas->GimmickInfo->Object(), text)) << text;
  }
}

TEST_F(CanvasTest, ASecondTouchOnAnObstacleClosesItsPanel) {
  StartBattleWithCanvas();
  const auto first = GimmickBase::Make(Gimmick::Types::Rock),
             second = GimmickBase::Make(Gimmick::Types::Rock);
  for (GimmickBase* gimmick : {first.get(), second.get()})
    gimmick->Init({.Type = Gimmick::Types::Rock, .HP = 2}, battle->Player, {});
  const auto touch = [&](const GimmickBase& gimmick) {
    Tap({10, 500});
    canvas->GimmickInfo->OpenWithFieldGimmick(&gimmick);
    RunFrames();
    return canvas->GimmickInfo->Object().Get<Animator>()->GetBool("Open");
  };
  EXPECT_TRUE(touch(*first));
  EXPECT_FALSE(touch(*first));
  EXPECT_TRUE(touch(*first));
  EXPECT_TRUE(touch(*second));
}

TEST_F(CanvasTest, ObstaclePanelShowsRemainingHitPoints) {
  StartBattleWithCanvas();
  VizaField& field = battle->Player.VizaField;
  field.InstallGimmickForCoop();
  canvas->GimmickInfo->OpenWithFieldGimmick(field.FindSlot({0, 4})->gimmick);
  for (const char* title : {"Rock(2)", "Rock(1)"}) {
    RunFrames(20);
    EXPECT_TRUE(ShowsText(canvas->GimmickInfo->Object(), title)) << title;
    for (const int column : {2, 3})
      field.PlaceNormalTower({0, column}, VizaType::Fire, 1, VizaCreationType::Default);
    field.GetNormalTowerFromSlot({0, 2})->MergeTo(*field.GetNormalTowerFromSlot({0, 3}));
  }
  RunFrames(20);
  EXPECT_FALSE(canvas->GimmickInfo->Object().Get<Animator>()->GetBool("Open"))
      << "the panel should close when the obstacle is gone";
}

TEST(HitNumbersTest, AreCombinedUntilThereIsSpace) {
  struct : Referable {
  } first, beside, far;
  HitNumbers numbers;
  Vec2 farPlace{2, 0};
  const auto hit = [&](const Referable& on, float x, int damage) {
    numbers.Add(
        {.kind = Cue::Number, .name = "Text/NormalDamage", .at = {x, 0}, .number = damage, .shownOn = &on});
  };
  const auto due = [&](float now) {
    std::vector<std::int64_t> shown;
    numbers.ShowDueNumbers(
        now, [&](const Cue& cue) { shown.push_back(cue.number); },
        [&](const Cue& cue) { return cue.shownOn == &far ? farPlace : cue.at; });
    return shown;
  };
  using Numbers = std::vector<std::int64_t>;
  hit(first, 0, 10);
  hit(beside, 0.2f, 20);
  hit(far, 2, 30);
  EXPECT_EQ(due(1), (Numbers{10, 30}));
  hit(beside, 0.2f, 5);
  EXPECT_EQ(due(1.1f), Numbers());
  EXPECT_EQ(due(1.5f), Numbers{25});

  hit(far, 2, 180);
  EXPECT_EQ(due(3), Numbers{180});
  farPlace = {0.3f, 0};
  hit(first, 0, 28);
  EXPECT_EQ(due(3.1f), Numbers()) << "the number should wait, or both together would read 28180";
  EXPECT_EQ(due(3.5f), Numbers{28});

  Referable crowd[9];
  for (const Referable& one : crowd) hit(one, 0, 100);
  int shownNumbers = 0;
  for (float now = 4; now < 4.7f; now += 0.02f) shownNumbers += static_cast<int>(due(now).size());
  EXPECT_EQ(shownNumbers, 2);
  EXPECT_EQ(due(4.95f), Numbers()) << "hits from long ago should no longer be shown";

  std::int64_t struck = 0, shown = 0;
  for (float now = 6; now < 9; now += 0.1f) {
    hit(first, 0, 10);
    struck += 10;
    for (const std::int64_t number : due(now)) shown += number;
  }
  EXPECT_GT(shown, struck - 60) << "nearly all damage of a steady fire should be shown";

  const auto gain = [&](int souls) {
    numbers.Add({.kind = Cue::Number, .name = "Text/GainedSP", .at = {0, 3}, .number = souls});
  };
  gain(10);
  EXPECT_EQ(due(10), Numbers{10});
  gain(20);
  gain(10);
  EXPECT_EQ(due(10.5f), Numbers()) << "the first number is still shown there";
  EXPECT_EQ(due(10.7f), Numbers{30});
}

}  // namespace
}  // namespace Viza
