#include "widgets/cards/rarity_back.h"

#include "rules/color_helper.h"
#include "widgets/pictures/ui_pools.h"

namespace Viza {

REGISTER_COMPONENT(RarityBack);

void RarityBack::SetRarity(Rarity rarity) {
  Image* image = rarityBackImage ? rarityBackImage.Get() : Object().Get<Image>();
  if (image) image->sprite = UIPools::GetTowerFrameSprite(rarity);
  if (legend) legend->SetActive(rarity == Rarity::Legend);
  if (title && rarity != Rarity::None) title->colour = ColorHelper::GetRarityColor(rarity);
}

void RarityBack::SetText(std::string_view text) {
  if (title) title->text = text;
}

}  // namespace Viza
