/*
 * Checks that a band inside a narrower object is stretched across the canvas and adapts when the
 * window changes its shape.
 */
#include "core/components/fitting_in_parent_canvas.h"

#include "fixtures/one_world.h"

namespace Viza {
namespace {

TEST_F(OneWorld, FittedBandsSpanTheWholeWindow) {
  AddTemplate("Page", R"x(<Canvas><Object size="500 100"><Image size="500 30">
      <Add component="FittingInParentCanvas" extra-width="10"/></Image></Object></Canvas>)x");
  const SceneObject& band = Instantiate("Page").GetHereOrBelow<FittingInParentCanvas>()->Object();
  // The canvas stays 1920 units high and 10 is added on each side: 1080 + 20, and 1920 * 1920 /
  // 1080 + 20 = 3433.
  for (const auto& [window, width] : {std::pair{Vec2{1080, 1920}, 1100.0f}, {Vec2{1920, 1080}, 3433.0f}}) {
    SetScreenSize(window);
    RunFrames(2);
    EXPECT_NEAR(band.Size().x, width, 1);
  }
}

}  // namespace
}  // namespace Viza
