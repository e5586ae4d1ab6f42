#include "widgets/cards/simple_viza.h"

#include "engine/format.h"
#include "rules/color_helper.h"
#include "rules/towers/rarity_rule.h"
#include "texts/texts.h"
#include "widgets/pictures/ui_pools.h"

namespace Viza {

REGISTER_COMPONENT(SimpleViza);

/// In the hue of the card's rim, light enough for its dark ground.
static Colour LevelColour(Rarity rarity) {
  return Mix(ColorHelper::FromColorCode(ColorHelper::GetRarityColorHexAlt(rarity)), kWhite, 0.45f);
}

void SimpleViza::SetViza(VizaType type, int classLevel, bool cardImage) {
  vizaType = type;
  level = classLevel;
  rarity = RarityRule::GetRarity(type);
  vizaImage->sprite = cardImage ? UIPools::GetVizaCardSprite(type) : UIPools::GetVizaInventorySprite(type);
  if (!levelText) return;
  levelText->text = Format(Texts::classText(), RarityRule::GetVizaLevel(rarity, classLevel));
  levelText->colour = LevelColour(rarity);
}

void SimpleViza::SetLevelActive(bool active, std::string_view customText) {
  if (!levelText) return;
  levelText->Object().SetActive(active);
  if (!customText.empty()) levelText->text = customText;
}

void SimpleViza::HighlightLevel() {
  if (levelText) levelText->colour = ColorHelper::UpgradeColor;
}

void SimpleViza::SetLimited(bool isLimited) {
  if (limitedObject) limitedObject->SetActive(isLimited);
}

}  // namespace Viza
