#include "engine/motion/tween.h"

#include "engine/ui/slider.h"
#include "fixtures/one_world.h"

namespace Engine {
namespace {

class Tweens : public OneWorld {
 protected:
  /// Starts a tween from 2 to 5. Records its values, and when it starts and ends.
  Tween StartRecordedTween(SceneObject& object, float seconds, float delay = 0) {
    return TweenValue(object, 2, 5, [this](float value) { values.push_back(value); },
                      {.seconds = seconds,
                       .delay = delay,
                       .onStart = [this] { log += "start "; },
                       .onEnd = [this] { log += "end "; }});
  }
  std::vector<float> values;
  std::string log;
};

TEST_F(Tweens, StartAfterTheirDelayAndReachTheEndValue) {
  StartRecordedTween(NewObject("a"), 0.1f, 0.04f);
  RunFrames();
  EXPECT_EQ(log, "");
  RunFrames();
  EXPECT_EQ(log, "start ");
  EXPECT_FLOAT_EQ(values.front(), 2);
  RunFrames(5);
  EXPECT_EQ(log, "start end ");
  EXPECT_EQ(values.back(), 5);
  EXPECT_EQ(values.size(), 6u);
  RunFrames(5);
  EXPECT_EQ(log, "start end ");
  EXPECT_EQ(values.size(), 6u);
}

TEST_F(Tweens, StartAtTheBeginningDuringALongFrame) {
  SceneObject& object = NewObject("a");
  CallAfter(&object, 0.1f, [&] { StartRecordedTween(object, 0.1f); });
  world.RunFrame(0.3f);
  EXPECT_EQ(values, std::vector<float>{2});
}

TEST_F(Tweens, RunNormallyAfterMonthsOfUptime) {
  world.RunFrame(100 * 86'400);
  StartRecordedTween(NewObject("a"), 0.1f);
  RunFrames(6);
  EXPECT_EQ(log, "start end ");
}

TEST_F(Tweens, FinishAtOnceIfTheirDurationIsZero) {
  const Tween tween = StartRecordedTween(NewObject("a"), 0);
  EXPECT_EQ(log, "start end ");
  EXPECT_EQ(values, std::vector<float>{5});
  EXPECT_FALSE(tween.IsRunning());
}

TEST_F(Tweens, RunOnInactiveObjectsAndEndWithThem) {
  SceneObject& object = NewObject("a");
  object.SetActive(false);
  StartRecordedTween(object, 0.1f);
  RunFrames(2);
  EXPECT_EQ(values.size(), 2u);
  Destroy(&object);
  RunFrames();  // the object is destroyed at the end of this frame
  const std::size_t count = values.size();
  RunFrames(10);
  EXPECT_EQ(log, "start ");
  EXPECT_EQ(values.size(), count);
}

TEST_F(Tweens, CanBeCancelledIndividuallyOrByObject) {
  SceneObject &a = NewObject("a"), &b = NewObject("b");
  Tween first = TweenPosition(a, {10, 0}, {.seconds = 0.1f});
  TweenScale(a, {3, 3}, {.seconds = 0.1f});
  TweenRotation(b, 90, {.seconds = 0.1f});
  RunFrames(2);
  const Vec2 reached = a.LocalPosition();
  EXPECT_GT(reached.x, 0);
  first.Cancel();
  RunFrames();
  EXPECT_EQ(a.LocalPosition(), reached);
  CancelTweens(a);
  RunFrames(10);
  EXPECT_LT(a.scale.x, 3);
  EXPECT_EQ(b.rotation, 90);
}

TEST_F(Tweens, SurviveExceptionsInCallbacks) {
  SceneObject& object = NewObject("a");
  TweenValue(object, 0, 1, [](float) { throw std::runtime_error("broken"); },
             {.seconds = 0.02f, .onEnd = [&] { StartRecordedTween(object, 0.02f); }});
  RunFrames(4);
  EXPECT_EQ(log, "start end ");
  EXPECT_EQ(errors.size(), 1u);
  errors.clear();
}

TEST_F(Tweens, MoveSlidersAndNotifyListeners) {
  auto& slider = NewObject("a").Add<Slider>();
  float received = 0;
  slider.onChanged.Add(&slider, [&](float value) { received = value; });
  TweenSlider(slider, 0.7f, {.seconds = 0.1f});
  RunFrames(7);
  EXPECT_EQ(slider.Value(), 0.7f);
  EXPECT_EQ(received, 0.7f);
}

TEST(Ease, RunsFromZeroToOne) {
  for (const auto& [ease, name] : kValues<Ease>) {
    EXPECT_NEAR(Eased(ease, 0), 0, 1e-6) << name;
    EXPECT_NEAR(Eased(ease, 1), 1, 1e-6) << name;
    const float early = Eased(ease, 0.25f);
    if (name.ends_with("Out") && !name.ends_with("InOut")) {
      EXPECT_GT(early, 0.25f) << name;
    } else if (ease != Ease::Linear) {
      EXPECT_LT(early, 0.25f) << name;
    }
  }
  EXPECT_GT(Eased(Ease::BackOut, 0.6f), 1);
  EXPECT_LT(Eased(Ease::BackIn, 0.4f), 0);
}

}  // namespace
}  // namespace Engine
