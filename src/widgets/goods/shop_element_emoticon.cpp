/*
 * Puts an emoticon's picture into a shop item and switches off the amount and its background,
 * since neither receives a value here.
 */
#include "widgets/goods/shop_element_emoticon.h"

#include "core/objects/engine_extensions.h"
#include "widgets/pictures/ui_pools.h"

namespace Viza {

REGISTER_COMPONENT(ShopElementEmoticon);

void ShopElementEmoticon::SetEmoticon(Emoticon::Types type) {
  mainImage->sprite = UIPools::GetEmoticonSprite(type);
  EngineExtensions::SetActiveSafetly(amount, false);
  EngineExtensions::SetActiveSafetly(amountBack, false);
}

}  // namespace Viza
