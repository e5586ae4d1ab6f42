#pragma once
#include "engine/draw/image.h"
#include "engine/draw/label.h"
#include "engine/motion/animator.h"

namespace Viza {

struct VizaUpgradeProperty;

/// A row of a tower's statistics.
class InfoItem : public Component {
 public:
  void SetItem(const Sprite& picture, std::string_view title, std::string_view value,
               std::string_view classLevel = {}, std::string_view powerUp = {});
  void SetItem(const VizaUpgradeProperty& property);
  /// What an upgrade has just added jumps up from the value.
  void AddValueEffect(std::string_view added);

 private:
  Ref<Image> icon;
  Ref<Label> titleText, valueText, classLevelText;
  Ref<Label> powerUpText;  // only in battles and among towers
  Ref<Label> addedText;    // only among kings, with its animator
  Ref<Animator> animator;
  COMPONENT(InfoItem, Component, icon, titleText, valueText, classLevelText, powerUpText, addedText, animator)
};

}  // namespace Viza
