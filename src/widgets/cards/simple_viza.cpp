/*
 * Shows a tower's picture and, where those parts exist, its level in the colour of its rarity and
 * its limited mark.
 */
#include "widgets/cards/simple_viza.h"

#include "core/images/picture_colours.h"
#include "engine/format.h"
#include "rules/towers/rarity_rule.h"
#include "texts/towers.h"
#include "widgets/pictures/ui_pools.h"

namespace Viza {

REGISTER_COMPONENT(SimpleViza);

void SimpleViza::SetViza(VizaType type, int classLevel, bool cardImage) {
  vizaType = type;
  level = classLevel;
  rarity = RarityRule::GetRarity(type);
  vizaImage->sprite = cardImage ? UIPools::GetVizaCardSprite(type) : UIPools::GetVizaInventorySprite(type);
  // The fields and the picture are set before this exit, so that they are right in cards without a
  // level label too.
  if (!levelText) return;
  levelText->text = Format(Texts::classText(), RarityRule::GetVizaLevel(rarity, classLevel));
  levelText->colour = ColourOf(rarity);
}

void SimpleViza::SetLevelActive(bool active, std::string_view customText) {
  if (!levelText) return;
  levelText->Object().SetActive(active);
  // A custom text lasts until the next SetViza or custom text. An empty one keeps the current
  // text.
  if (!customText.empty()) levelText->text = customText;
}

void SimpleViza::SetLimited(bool isLimited) {
  if (limitedObject) limitedObject->SetActive(isLimited);
}

}  // namespace Viza
