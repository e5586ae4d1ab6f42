#include "engine/component_type.h"
#include "engine/motion/tween.h"

namespace Viza {

/// Four streaks of light that run round a frame, two at a time. Each streak is longest in the middle of its
/// side.
class LineMovingEffect : public Component {
 public:
  void OnEnabled() override {
    AnimateTopAndRight(0);
    AnimateBottomAndLeft(0.2f);
  }
  void OnDisabled() override {
    CancelTweens(Object());
    for (const auto& streak : streaks) {
      CancelTweens(*streak);
      streak->SetActive(false);
    }
  }

 private:
  void AnimateTopAndRight(float delay) {
    const float x = upperRightCorner.x, y = upperRightCorner.y;
    MoveStreak(0, {-x, y}, {x, y}, 1.5f, delay, [this, x, y] {
      MoveStreak(1, {x, y}, {x, -y}, 1.5f, 0.5f, [this] { AnimateTopAndRight(1.5f); });
    });
  }
  void AnimateBottomAndLeft(float delay) {
    const float x = upperRightCorner.x, y = upperRightCorner.y;
    MoveStreak(2, {x, -y}, {-x, -y}, 1.4f, delay, [this, x, y] {
      MoveStreak(3, {-x, -y}, {-x, y}, 1.4f, 0.5f, [this] { AnimateBottomAndLeft(1.7f); });
    });
  }
  void MoveStreak(std::size_t which, Vec2 from, Vec2 to, float seconds, float delay,
                  std::function<void()> onEnd) {
    constexpr float kMaxStretch = 15;
    SceneObject* streak = streaks[which].Get();
    const auto begin = [streak, from, to, seconds, onEnd] {
      streak->SetActive(true);
      streak->SetLocalPosition(from);
      streak->scale = {1, 1};
      const auto shrink = [=] {
        TweenScale(*streak, {1, 1}, {.seconds = seconds / 2, .ease = Ease::QuadOut});
      };
      TweenScale(*streak, {1, kMaxStretch}, {.seconds = seconds / 2, .ease = Ease::QuadOut, .onEnd = shrink});
      TweenPosition(*streak, to, {.seconds = seconds, .ease = Ease::CubicInOut, .onEnd = [=] {
                                    streak->SetActive(false);
                                    onEnd();
                                  }});
    };
    TweenValue(Object(), 0, 1, [](float) {}, {.seconds = 0, .delay = delay, .onEnd = begin});
  }

  std::vector<Ref<SceneObject>> streaks;  // one for each side: top, right, bottom and left
  Vec2 upperRightCorner{514, 544};        // upper right corner of the frame, relative to its centre
  COMPONENT(LineMovingEffect, Component, streaks, upperRightCorner)
};
REGISTER_COMPONENT(LineMovingEffect);

}  // namespace Viza
