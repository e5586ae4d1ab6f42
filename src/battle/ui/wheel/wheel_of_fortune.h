#pragma once
#include <functional>
#include <vector>

#include "engine/motion/animator.h"
#include "engine/motion/tween.h"

namespace Viza {

class WheelSpinItem;

/// A wheel with twelve slots, each of which shows a factor.
class WheelOfFortune : public Component {
 public:
  static constexpr int kSlotCount = 12;

  /// `onStart` is called when the wheel begins to slow down, `onEnd` a second after it has stopped.
  void SetWheel(const std::vector<float>& factors, std::function<void()> onStart,
                std::function<void()> onEnd);
  /// Changes the factors, but not the callbacks.
  void SetWheelOnly(const std::vector<float>& factors);
  /// Resets the wheel to its state before a spin.
  void Ready();
  void Show(std::function<void()> onHide = {});
  /// Turns the wheel once, then slows it down until it stops at a slot with this factor. If there is none,
  /// the spin ends at once.
  void Spin(float multiFactor);
  /// Makes the spinning wheel slow down now.
  void Stop();
  bool IsSpin() const { return spinState != AtRest; }
  /// The factor at which the wheel stops.
  float NextMultiFactor() const;

  /// Returns the rotation in degrees that puts the middle of a slot below the pointer. `offset` is added in
  /// units of half a degree.
  static float GetNextRotationZ(int targetIndex, int offset) {
    return 30.0f * static_cast<float>(targetIndex) + 15 + 0.5f * static_cast<float>(offset);
  }
  /// Returns the rotation at which the slot below the pointer begins.
  static float GetPassedRotation(float rotation);

  void OnFrame() override;
  void OnHide();  // called by the animation
  void Preview();

 private:
  Routine EndSpin();

  Ref<SceneObject> wheelRect;
  std::vector<Ref<WheelSpinItem>> wheelSpinItems;
  Ref<Animator> animator;
  std::vector<float> multiFactors;
  std::function<void()> onHide, onStartSpin, onEndSpin;
  std::size_t nextTargetIndex = 0;
  enum { AtRest, Spinning, SlowingDown } spinState = AtRest;
  float prevWheelSpinRotation = 0;
  Tween m_spinTween;
  COMPONENT(WheelOfFortune, Component, wheelRect, wheelSpinItems, animator, OnHide, Preview)
};

}  // namespace Viza
