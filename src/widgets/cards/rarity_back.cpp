/*
 * Gives a card the frame sprite of its rarity and passes the same rarity on to the shine behind
 * the card.
 */
#include "widgets/cards/rarity_back.h"

#include "widgets/pictures/ui_pools.h"
#include "widgets/rewards/effect_legend_back.h"

namespace Viza {

REGISTER_COMPONENT(RarityBack);

void RarityBack::SetRarity(Rarity rarity) {
  Image* image = rarityBackImage ? rarityBackImage.Get() : Object().Get<Image>();
  if (image) image->sprite = UIPools::GetTowerFrameSprite(rarity);
  if (legendBack) legendBack->SetRarity(rarity);
}

}  // namespace Viza
