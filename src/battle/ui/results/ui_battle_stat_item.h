#pragma once
#include <cstdint>
#include <string>

#include "engine/draw/image.h"
#include "engine/draw/label.h"
#include "engine/ui/slider.h"
#include "rules/towers/tower_types.h"

namespace Viza {

/// A tower in the battle's statistics. The bar compares the tower's damage or kills with the highest value of
/// all towers, and fills slowly the first time.
class UIBattleStatItem : public Component {
 public:
  static constexpr float kFillSeconds = 1.5f;
  void Setup(VizaType towerType, std::int64_t highest, std::int64_t value, int powerUp);
  void OnClick();
  /// Shortens values above 10,000 to thousands, such as "12K".
  static std::string ToShortText(std::int64_t value);

 private:
  Routine AnimateFilling(std::int64_t value);
  void Show(float value);

  Ref<Image> towerImage, powerGauge;
  Ref<Slider> slider;
  Ref<Label> amountText;
  Ref<SceneObject> mvpObject;
  RoutineHandle animRoutine;
  bool updateImmediate = false;  // true once the bar has been filled
  VizaType m_type{};
  COMPONENT(UIBattleStatItem, Component, towerImage, powerGauge, slider, amountText, mvpObject, OnClick)
};

}  // namespace Viza
