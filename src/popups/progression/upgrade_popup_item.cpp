#include "popups/progression/upgrade_popup_item.h"

#include "core/sound/play_sound.h"
#include "engine/motion/tween.h"
#include "texts/stat_texts.h"

namespace Viza {

REGISTER_COMPONENT(UpgradePopupItem);

static constexpr float PropertyDuration = 0.5f;  // seconds

void UpgradePopupItem::SetItem(const VizaUpgradeProperty& property, int gainedLevels) {
  m_oldValue = property.value;
  m_gain = property.upgradeValue * static_cast<float>(gainedLevels);
  m_unit = property.unit;
  iconImage->sprite = property.sprite;
  titleText->text = property.title;
  upgradeValueText->text = VizaHelper::GetText(m_gain, property.upgradeUnit, true);
  ShowValue(0);
}

void UpgradePopupItem::ShowValue(float progress) {
  baseValueText->text = VizaHelper::GetText(m_oldValue + m_gain * progress, m_unit, false);
}

void UpgradePopupItem::OnBaseValueAvailable() {
  PlaySound("GaugePoint1");
  CancelTweens(Object());
  TweenValue(Object(), 0, 1, [this](float progress) { ShowValue(progress); }, {.seconds = PropertyDuration});
}

}  // namespace Viza
