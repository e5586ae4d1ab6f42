#include "tutorial/forms.h"

#include "engine/draw/canvas.h"
#include "fixtures/one_world.h"

namespace Viza {
namespace {

class FormsTest : public OneWorld {
 protected:
  template <class T>
  T& Make(const std::string& name) {
    return *Instantiate("tutorial/" + name, &canvas).Get<T>();
  }
  SceneObject& canvas = NewObject("Canvas").Add<Canvas>().Object();
};

TEST_F(FormsTest, AGestureIsShownOnceOrUntilItIsHidden) {
  auto& form = Make<DragAndDropForm>("DragAndDropForm");
  const SceneObject& finger = form.Object().GetHereOrBelow<CanvasGroup>(true)->Object();
  for (const bool isLoop : {false, true}) {
    form.Show({0.2f, 0.2f}, {0.8f, 0.2f}, 0.5f, isLoop);
    RunFrames(50);
    EXPECT_TRUE(finger.IsSelfActive());
    RunFrames(100);  // a gesture takes less than 1.5 seconds
    EXPECT_EQ(finger.IsSelfActive(), isLoop);
  }
  form.StopRoutine();
  const Vec2 place = finger.WorldPosition();
  RunFrames(20);
  EXPECT_EQ(finger.WorldPosition(), place);
  form.Hide();
  EXPECT_FALSE(finger.IsSelfActive());
}

TEST_F(FormsTest, TheTouchHintAppearsAfterItsDelay) {
  auto& form = Make<DialogueForm>("DialogueForm");
  form.Show("", 0.2f, true, {});
  form.SetFxAppearTime(1);
  RunFrames(40);
  EXPECT_FALSE(form.IsTouchIconShown());
  RunFrames(12);
  EXPECT_TRUE(form.IsTouchIconShown());
}

TEST_F(FormsTest, TheHandDoesNotCoverTheText) {
  auto& form = Make<DialogueForm>("DialogueForm");
  form.Show("", 0, true, {0.5f, 0.5f});
  RunFrames(2);
  std::vector<Image*> images;
  form.Object().CollectHereAndBelow(images, false);
  const auto hand =
      std::ranges::find_if(images, [](const Image* image) { return image->sprite.Name() == "guide/hand"; });
  ASSERT_NE(hand, images.end());
  const SceneObject& words = form.Object().GetHereOrBelow<Label>()->Object();
  const Vec2 fingertip =
      words.ToWorld().Inverse() * ((*hand)->Object().ToWorld() * Vec2{0, (*hand)->Object().Size().y / 2});
  EXPECT_LT(fingertip.y, -words.Size().y / 2);
}

TEST_F(FormsTest, QuoriStaysInTheMiddleOfAResizedWindow) {
  auto& form = Make<DialogueForm>("DialogueForm");
  form.Show("", 0, false, {0.5f, 0.5f});
  SetScreenSize({1920, 1080});
  RunFrames(2);
  EXPECT_EQ(form.Object().GetOrAddRect().position, canvas.Size() * 0.5f);
}

TEST_F(FormsTest, TheHighlightShrinksToItsTarget) {
  auto& form = Make<HighlightForm>("HighlightForm");
  form.Show({0.5f, 0.5f}, 240);
  RunFrames(5);
  EXPECT_GT(form.Object().Size().x, 300);
  RunFrames(40);
  EXPECT_EQ(form.Object().Size().x, 240);
}

}  // namespace
}  // namespace Viza
