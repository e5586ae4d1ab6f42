#include "widgets/common_tooltip.h"

#include "rules/rewards/reward_type.h"
#include "worlds/one_world.h"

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
    CommonTooltip::Place expected;
  } const cases[] = {
      {{540, 960}, {}, {{540, 960}, 300, false}},   {{100, 960}, {}, {{300, 960}, 100, false}},
      {{20, 960}, {}, {{300, 960}, 70, false}},  // the tail keeps clear of the round corner
      {{1040, 1500}, {}, {{780, 1200}, 530, true}}, {{540, 1800}, false, {{540, 1620}, 300, false}},
      {{540, 100}, true, {{540, 0}, 300, true}},
  };
  for (const auto& [target, isUp, expected] : cases) {
    const CommonTooltip::Place place = tooltip.Locate(target, balloon, screen, isUp);
    EXPECT_EQ(place.foot, expected.foot) << target.x << " " << target.y;
    EXPECT_EQ(place.tail, expected.tail) << target.x << " " << target.y;
    EXPECT_EQ(place.isUp, expected.isUp) << target.x << " " << target.y;
  }
}

class OpenTooltip : public OneWorld {};

TEST_F(OpenTooltip, ClosesAtTheFirstTouchOutsideOrTurnOfTheWheel) {
  SetScreenSize({1080, 1920});
  auto& tooltip = *Instantiate("CommonTooltip").Get<CommonTooltip>();
  const auto show = [&] {
    tooltip.Show({0.5f, 0.5f}, SimpleCommonTooltipArgs::Create(RewardType::Coin, 500));
    Frames(20);
  };
  show();
  Tap({540, 1060});
  EXPECT_TRUE(tooltip.IsShown());
  Tap({540, 400});
  EXPECT_FALSE(tooltip.IsShown());
  show();
  NextInput().wheel = -1;
  Frames();
  EXPECT_FALSE(tooltip.IsShown());
}

}  // namespace
}  // namespace Viza
