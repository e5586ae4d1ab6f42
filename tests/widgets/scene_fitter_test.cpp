#include "widgets/scene_fitter.h"

#include "fixtures/one_scene.h"

namespace Viza {
namespace {

TEST_F(OneScene, ASceneFitterResizesToTheCanvas) {
  const Vec2 canvas{Scene().CanvasWidth(), Scene().CanvasHeight()};
  const struct {
    const char* how;
    Vec2 expected;
  } cases[] = {{R"(scene-name="Small")", {canvas.x, 100}},
               {R"(scene-name="Small" aspect-ratio="true")", {canvas.x, canvas.x / 5}},
               {R"(scene-name="Small" aspect-ratio="true" type="Height")", {canvas.y * 5, canvas.y}},
               {R"(scene-name="Small" type="None")", {500, 100}},
               {"", {500, 100}}};  // by default, an object is only fitted in the lobby, which isn't open
  for (const auto& [how, expected] : cases) {
    const std::string name = std::string("Fitted ") + how;
    AddTemplate(name,
                R"(<Object size="500 100"><Add component="SceneFitter" )" + std::string(how) + "/></Object>");
    const SceneObject& fitted = Instantiate(name, Scene().Object().Find("Canvas"));
    RunFrames(2);
    EXPECT_NEAR(fitted.Size().x, expected.x, 0.1f) << how;
    EXPECT_NEAR(fitted.Size().y, expected.y, 0.1f) << how;
  }
}

}  // namespace
}  // namespace Viza
