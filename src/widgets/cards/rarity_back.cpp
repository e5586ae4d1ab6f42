#include "widgets/cards/rarity_back.h"

#include "rules/color_helper.h"
#include "widgets/pictures/ui_pools.h"
#include "widgets/rewards/effect_legend_back.h"

namespace Viza {

REGISTER_COMPONENT(RarityBack);

void RarityBack::SetRarity(Rarity rarity) {
  Image* image = rarityBackImage ? rarityBackImage.Get() : Object().Get<Image>();
  if (image) image->sprite = UIPools::GetTowerFrameSprite(rarity);
  if (legendBack) legendBack->SetRarity(rarity);
}

Colour InkOf(Rarity rarity) {
  return Mix(ColorHelper::FromColorCode(ColorHelper::GetRarityColorHexAlt(rarity)), kWhite, 0.45f);
}

}  // namespace Viza
