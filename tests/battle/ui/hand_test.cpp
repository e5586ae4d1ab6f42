#include "battle/ui/canvas_fixture.h"
#include "battle/ui/hand/hand_card.h"
#include "battle/ui/hand/purse.h"
#include "battle/ui/hand/summon_button.h"
#include "engine/motion/animator.h"
#include "rules/towers/viza_type.h"

namespace Viza {
namespace {

class HandTest : public CanvasTest {
 protected:
  HandTest() { StartBattleWithCanvas(); }
  HandCard& Card(std::size_t slot) {
    std::vector<HandCard*> cards = FindWidgets<HandCard>();
    std::erase_if(cards, [](const HandCard* card) { return !card->Object().GetHereOrBelow<Button>(true); });
    return *cards[slot];
  }
  std::string_view AnimationStateOf(const Component& component) {
    return component.Object().Get<Animator>()->CurrentState();
  }
};

TEST_F(HandTest, TapSummonsADieAndRaisesThePrice) {
  auto& summon = GetWidget<SummonButton>();
  EXPECT_TRUE(ShowsText(summon.Object(), "10"));
  Tap(summon.Object());
  RunFrames();
  EXPECT_EQ(battle->Player.VizaField.GetTotalVizaCount(), 1);
  EXPECT_TRUE(ShowsText(summon.Object(), "20"));
  EXPECT_TRUE(ShowsText(GetWidget<Purse>().Object(), "90"));
}

TEST_F(HandTest, SummonWithoutEnoughPointsShakesThePurse) {
  battle->Player.SPMine = 5;
  RunFrames(2);
  Tap(GetWidget<SummonButton>().Object());
  EXPECT_EQ(battle->Player.VizaField.GetTotalVizaCount(), 0);
  EXPECT_EQ(AnimationStateOf(GetWidget<Purse>()), "Lack");
}

/// After a lost connection, the interface is created again. Its summon button must be disabled if the player
/// can't pay for a die.
TEST_F(HandTest, SummonIsDisabledAfterRejoiningWithoutEnoughPoints) {
  battle->Player.SPMine = 5;
  SceneObject& again = Instantiate("battle/GameUICanvas");
  again.Get<GameUICanvas>()->Bind(*battle);
  again.Get<GameUICanvas>()->Init();
  RunFrames(2);
  EXPECT_FALSE(again.GetHereOrBelow<SummonButton>()->Object().GetHereOrBelow<Button>()->interactable);
}

TEST_F(HandTest, PowerUpsRequireASummonFirst) {
  battle->Player.SPMine = 1000;
  RunFrames(2);
  Tap(Card(1).Object());
  EXPECT_EQ(battle->Player.HandPowerUp.At(1), 1) << "there should be no power-up before the first summon";
  EXPECT_EQ(AnimationStateOf(GetWidget<SummonButton>()), "Help")
      << "the summon button should show that a summon is needed first";

  battle->Player.Summon();
  RunFrames(2);
  Tap(Card(1).Object());
  EXPECT_EQ(battle->Player.HandPowerUp.At(1), 2);
  RunFrames();
  EXPECT_TRUE(ShowsText(Card(1).Object(), "200"));
  battle->Player.HandPowerUp[1] = 5;
  RunFrames();
  EXPECT_TRUE(ShowsText(Card(1).Object(), "MAX"));
}

TEST_F(HandTest, KindsWithTheMostPipsGetACrownFromTenPips) {
  const auto crowns = [&] {
    std::string shown;
    for (std::size_t slot = 0; slot < 5; ++slot)
      shown += Card(slot).Object().Find("Button/Crown")->IsSelfActive() ? 'x' : '-';
    return shown;
  };
  const auto place = [&](int column, VizaType type, int pips) {
    battle->Player.VizaField.PlaceNormalTower({column / 5, column % 5}, type, pips,
                                              VizaCreationType::Default);
  };
  place(0, VizaType::Fire, 5);
  place(1, VizaType::Fire, 4);
  RunFrames(2);
  EXPECT_EQ(crowns(), "-----");
  place(2, VizaType::Fire, 1);
  place(3, VizaType::Frozen, 7);
  place(4, VizaType::Frozen, 3);
  RunFrames(2);
  EXPECT_EQ(crowns(), "x-x--");
}

TEST_F(HandTest, IdleSummonButtonIsHighlightedWithFreeSlots) {
  RunFrames(100);
  EXPECT_EQ(AnimationStateOf(GetWidget<SummonButton>()), "Help");
  for (int i = 0; i < 15; ++i)
    battle->Player.VizaField.PlaceNormalTower({i / 5, i % 5}, VizaType::Fire, 1, VizaCreationType::Default);
  RunFrames(100);
  EXPECT_EQ(AnimationStateOf(GetWidget<SummonButton>()), "Normal");
}

}  // namespace
}  // namespace Viza
