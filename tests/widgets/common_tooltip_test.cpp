#include "widgets/common_tooltip.h"

#include "fixtures/one_world.h"
#include "rules/rewards/reward_type.h"

namespace Viza {
namespace {

TEST(CommonTooltips, StayInsideTheWindowAndPointAtTheirTarget) {
  CommonTooltip tooltip;
  tooltip.screenMarginTop = 150;
  tooltip.innerMargin = 70;
  const Vec2 balloon{600, 300}, screen{1080, 1920};
  struct {
    Vec2 target;
    std::optional<bool> isUp;
    CommonTooltip::PanelPosition expected;
  } const cases[] = {
      {{540, 960}, {}, {{540, 960}, 300, false}},   {{100, 960}, {}, {{300, 960}, 100, false}},
      {{20, 960}, {}, {{300, 960}, 70, false}},  // the tail stays away from the round corner
      {{1040, 1500}, {}, {{780, 1200}, 530, true}}, {{540, 1800}, false, {{540, 1620}, 300, false}},
      {{540, 100}, true, {{540, 0}, 300, true}},
  };
  for (const auto& [target, isUp, expected] : cases) {
    const CommonTooltip::PanelPosition place = tooltip.Locate(target, balloon, screen, isUp);
    EXPECT_EQ(place.foot, expected.foot) << target.x << " " << target.y;
    EXPECT_EQ(place.tailOffset, expected.tailOffset) << target.x << " " << target.y;
    EXPECT_EQ(place.tailPointsUp, expected.tailPointsUp) << target.x << " " << target.y;
  }
}

class OpenTooltip : public OneWorld {};

TEST_F(OpenTooltip, ClosesAtTheFirstTouchOutsideOrTurnOfTheWheel) {
  SetScreenSize({1080, 1920});
  auto& tooltip = *Instantiate("CommonTooltip").Get<CommonTooltip>();
  const auto show = [&] {
    tooltip.Show({0.5f, 0.5f}, SimpleCommonTooltipArgs::Create(RewardType::Coin, 500));
    RunFrames(20);
  };
  show();
  Tap({540, 1060});
  EXPECT_TRUE(tooltip.IsShown());
  Tap({540, 400});
  EXPECT_FALSE(tooltip.IsShown());
  show();
  NextInput().wheel = -1;
  RunFrames();
  EXPECT_FALSE(tooltip.IsShown());
}

TEST_F(OpenTooltip, FollowsItsTargetUntilItIsTouchedOrHidden) {
  SetScreenSize({1080, 1920});
  auto& tooltip = *Instantiate("CommonTooltip").Get<CommonTooltip>();
  AddTemplate("Page", R"x(<Canvas><Image name="icon" size="100 100"/></Canvas>)x");
  SceneObject& icon = *Instantiate("Page").Find("icon");
  const auto getScreenPosition = [](const SceneObject& object) {
    return Camera::Main().WorldToScreen(object.WorldPosition());
  };
  const auto show = [&] {
    tooltip.Show(icon, SimpleCommonTooltipArgs::Create(RewardType::Coin, 500));
    RunFrames(20);
  };
  show();
  const SceneObject& tail = *tooltip.Object().Child(0)->Child(1);
  const Vec2 tip = getScreenPosition(tail) - getScreenPosition(icon);
  icon.SetLocalPosition({200, -300});  // the tooltip must follow if a list scrolls or the window is resized
  SetScreenSize({3000, 1920});
  RunFrames(2);
  EXPECT_NEAR((getScreenPosition(tail) - getScreenPosition(icon) - tip).Length(), 0, 1);
  const float edge = icon.Parent()->Size().y / 2;
  icon.SetLocalPosition({0, -edge - 30});
  RunFrames(2);
  EXPECT_TRUE(tooltip.IsShown()) << "a part of the target is still visible";
  icon.SetLocalPosition({200, -300});
  RunFrames(2);
  // A press on the target closes the tooltip too, because it could be the start of a drag that scrolls the
  // list.
  NextInput().MouseDown(getScreenPosition(icon) + Vec2{0, 20});
  RunFrames();
  EXPECT_FALSE(tooltip.IsShown());
  for (const bool isMoved : {true, false}) {
    show();
    isMoved ? icon.SetLocalPosition({0, -2000}) : icon.SetActive(false);
    RunFrames();
    EXPECT_FALSE(tooltip.IsShown()) << isMoved;
    icon.SetLocalPosition({});
  }
}

}  // namespace
}  // namespace Viza
