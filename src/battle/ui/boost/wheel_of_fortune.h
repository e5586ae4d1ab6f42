#pragma once
#include <functional>
#include <vector>

#include "engine/draw/label.h"
#include "engine/motion/animator.h"

namespace Viza {

/// How rare a factor is on the wheel.
DEFINE_ENUM(WheelSpinItemType, None, Common, Rare, Epic, Legend)
/// One for each slot: the smallest factor is common, each larger one rarer.
std::vector<WheelSpinItemType> GetWheelSpinItemTypes(const std::vector<float>& multiFactors);

/// A wheel of twelve factors. It stops at the one that it is told.
class WheelOfFortune : public Component {
 public:
  static constexpr int kSlots = 12;

  void SetWheel(const std::vector<float>& factors);
  /// Shows the wheel, turns it, hides it and calls back. At once when no slot has the factor.
  void Spin(float multiFactor, std::function<void()> onEndSpin);
  /// How far it turns until a slot's middle, or a place near it, lies below the pointer.
  static float GetNextRotationZ(int targetIndex, int offset) {
    return 30.0f * static_cast<float>(targetIndex) + 15 + 0.5f * static_cast<float>(offset);
  }

  void OnFrame() override;
  void Preview();

 private:
  Routine EndSpin(std::function<void()> onEndSpin);

  Ref<SceneObject> wheelRect, highlight;
  std::vector<Ref<Label>> wheelSpinItems;
  Ref<Animator> animator;
  std::vector<float> multiFactors;
  int m_passedSlots = 0;
  COMPONENT(WheelOfFortune, Component, wheelRect, highlight, wheelSpinItems, animator, Preview)
};

}  // namespace Viza
