#pragma once
#include <functional>
#include <vector>

#include "engine/motion/animator.h"
#include "engine/motion/tween.h"

namespace Viza {

class WheelSpinItem;

/// A wheel of twelve factors. It stops at the one that it is told.
class WheelOfFortune : public Component {
 public:
  static constexpr int kSlots = 12;

  /// Its factors, and what to call when it begins to slow down and when it has stopped.
  void SetWheel(const std::vector<float>& factors, std::function<void()> onStart,
                std::function<void()> onEnd);
  void SetWheelOnly(const std::vector<float>& factors);
  /// As it stands before a turn.
  void Ready();
  void Show(std::function<void()> onHide = {});
  /// One whole turn; then it slows down, and stops at a slot with this factor. Without one it ends at once.
  void Spin(float multiFactor);
  /// It slows down now.
  void Stop();
  bool IsSpin() const { return spinCount > 0; }
  /// What it stops at.
  float NextMultiFactor() const;

  /// How far it turns until a slot's middle, or a place near it, lies below the pointer.
  static float GetNextRotationZ(int targetIndex, int offset) {
    return 30.0f * static_cast<float>(targetIndex) + 15 + 0.5f * static_cast<float>(offset);
  }
  /// Where the slot that lies below the pointer begins.
  static float GetPassedRotation(float rotation);

  void OnFrame() override;
  void OnHide();  // called by its animation
  void Preview();

 private:
  Routine EndSpin();

  Ref<SceneObject> wheelRect;
  std::vector<Ref<WheelSpinItem>> wheelSpinItems;
  Ref<Animator> animator;
  std::vector<float> multiFactors;
  std::function<void()> onHide, onStartSpin, onEndSpin;
  std::size_t nextTargetIndex = 0;
  int spinCount = 0;  // 1: it turns, 2: it slows down
  float prevWheelSpinRotation = 0;
  Tween m_turn;
  COMPONENT(WheelOfFortune, Component, wheelRect, wheelSpinItems, animator, OnHide, Preview)
};

}  // namespace Viza
