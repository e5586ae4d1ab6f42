#pragma once
#include "engine/draw/image.h"
#include "engine/draw/label.h"
#include "engine/motion/animator.h"

namespace Viza {

struct VizaUpgradeProperty;

/// A row with one value, such as a tower's damage.
class InfoItem : public Component {
 public:
  void SetItem(const Sprite& picture, std::string_view title, std::string_view value,
               std::string_view classLevel = {}, std::string_view powerUp = {});
  void SetItem(const VizaUpgradeProperty& property);
  /// Animates what an upgrade has just added to the value.
  void AddValueEffect(std::string_view added);

 private:
  Ref<Image> icon;
  Ref<Label> titleText, valueText, classLevelText;
  Ref<Label> powerUpText;  // null in rows without a column for power-ups
  Ref<Label> addedText;    // like `animator`, null in rows without an animation
  Ref<Animator> animator;
  COMPONENT(InfoItem, Component, icon, titleText, valueText, classLevelText, powerUpText, addedText, animator)
};

}  // namespace Viza
