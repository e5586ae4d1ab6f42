#include "battle/ui/towers/info_item.h"

#include "battle/ui/towers/viza_upgrade_property.h"
#include "texts/stat_texts.h"

namespace Viza {

REGISTER_COMPONENT(InfoItem);

void InfoItem::SetItem(const Sprite& picture, std::string_view title, std::string_view value,
                       std::string_view classLevel, std::string_view powerUp) {
  icon->sprite = picture;
  titleText->text = title;
  valueText->text = value;
  classLevelText->text = classLevel;
  if (powerUpText) powerUpText->text = powerUp;
}

void InfoItem::SetItem(const VizaUpgradeProperty& property) {
  SetItem(property.sprite, property.title, VizaHelper::GetText(property.value, property.unit, false),
          VizaHelper::GetText(property.upgradeValue, property.upgradeUnit, true),
          VizaHelper::GetText(property.powerUpValue, property.upgradeUnit, true));
}

void InfoItem::AddValueEffect(std::string_view added) {
  addedText->text = added;
  animator->Object().SetActive(true);
  animator->Play("Gained");
}

}  // namespace Viza
