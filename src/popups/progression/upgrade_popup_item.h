#pragma once
#include "battle/ui/towers/viza_upgrade_property.h"
#include "engine/draw/image.h"
#include "engine/draw/label.h"
#include "engine/motion/animator.h"

namespace Viza {

/// A number of a tower that has just been upgraded: it comes in as it was, and rises.
class UpgradePopupItem : public Component {
 public:
  /// `property` is that of the old level.
  void SetItem(const VizaUpgradeProperty& property, int newLevels);
  void Show() { animator->Play("Show"); }
  /// The row's animation calls it when the number can be read.
  void OnBaseValueAvailable();

 private:
  void ShowValue(float share);

  Ref<Image> iconImage;
  Ref<Label> titleText, baseValueText, upgradeValueText;
  Ref<Animator> animator;
  float m_before = 0, m_gain = 0;
  Common::Unit m_unit{};
  COMPONENT(UpgradePopupItem, Component, iconImage, titleText, baseValueText, upgradeValueText, animator,
            OnBaseValueAvailable)
};

}  // namespace Viza
