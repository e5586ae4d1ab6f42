/*
 * Reads the two labels and the bar of the tier gauge as one text and compares it during and after
 * an animation.
 */
#include "core/components/tier_gauge.h"

#include "fixtures/one_world.h"

namespace Viza {
namespace {

TEST_F(OneWorld, TierGaugeCountsUpToItsNewValues) {
  TierGauge& gauge = *Instantiate("battle/TierProgress").Get<TierGauge>();
  const auto shown = [&] {
    std::vector<Label*> labels;
    gauge.Object().CollectHereAndBelow(labels, true);
    const auto* bar = gauge.Object().GetHereOrBelow<Slider>();
    return labels[0]->text.GetDisplayedText() + " | " + labels[1]->text.GetDisplayedText() + " | " +
           std::to_string(std::lround(bar->Value() * 100));
  };
  int done = 0;
  // The second label ends at 60 and starts lower by the gain: 60 - (200 - 100) = -40.
  gauge.SetGaugeAnimated(100, 200, 400, 60, 0.5f, [&] { ++done; });
  RunFrames(20);
  EXPECT_EQ(shown(), "100 / 400 | -40 | 25") << "the gauge should wait before it moves";
  RunFrames(60);
  EXPECT_EQ(shown(), "200 / 400 | 60 | 50");
  EXPECT_EQ(done, 1);
  // A goal of 0 has to give a full bar, not a division by zero.
  gauge.SetGauge(9'000, 0, 1);
  EXPECT_EQ(shown(), "9<size=70%>,<size=100%>000 | 1 | 100") << "the highest tier has no next goal";
}

}  // namespace
}  // namespace Viza
