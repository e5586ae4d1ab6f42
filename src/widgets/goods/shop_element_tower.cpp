/*
 * Shows a tower's card with its count, and marks limited editions and legendary towers.
 */
#include "widgets/goods/shop_element_tower.h"

#include "core/objects/engine_extensions.h"
#include "rules/towers/rarity_rule.h"
#include "widgets/pictures/ui_pools.h"

namespace Viza {

REGISTER_COMPONENT(ShopElementTower);

using EngineExtensions::SetActiveSafetly;

void ShopElementTower::SetTower(VizaType type, int count, int limitedId, bool noAmountBack) {
  mainImage->sprite = UIPools::GetVizaInventorySprite(type);
  SetCount(count, noAmountBack);
  // Both marks are set on each call, so a reused element doesn't keep those of the previous tower.
  SetActiveSafetly(limitedObject, limitedId > 0);
  SetActiveSafetly(legendBack, RarityRule::GetRarity(type) == Rarity::Legend);
}

}  // namespace Viza
