#pragma once
#include "battle/ui/towers/viza_upgrade_property.h"
#include "engine/draw/image.h"
#include "engine/draw/label.h"
#include "engine/motion/animator.h"

namespace Viza {

/// A property of the upgraded tower. Its value changes gradually from the old to the new one.
class UpgradePopupItem : public Component {
 public:
  /// `property` has the value before the upgrade. `gainedLevels` is the number of levels gained.
  void SetItem(const VizaUpgradeProperty& property, int gainedLevels);
  void Show() { animator->Play("Show"); }
  /// Starts the change from the old to the new value. Called by the item's animation.
  void OnBaseValueAvailable();

 private:
  void ShowValue(float progress);

  Ref<Image> iconImage;
  Ref<Label> titleText, baseValueText, upgradeValueText;
  Ref<Animator> animator;
  float m_oldValue = 0, m_gain = 0;
  Common::Unit m_unit{};
  COMPONENT(UpgradePopupItem, Component, iconImage, titleText, baseValueText, upgradeValueText, animator,
            OnBaseValueAvailable)
};

}  // namespace Viza
