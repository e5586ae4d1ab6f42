/*
 * Extends the plain emoticon with either its price or the mark for owned ones, depending on the
 * player's inventory.
 */
#include "widgets/emoticons/ui_shop_emoticon.h"

#include <algorithm>

#include "engine/format.h"
#include "player/player_data.h"
#include "rules/constants/lobby.h"

namespace Viza {

REGISTER_COMPONENT(UIShopEmoticon);

void UIShopEmoticon::Bind(Emoticon::Types newType) {
  UIEmoticon::Bind(newType);
  // Ownership is read only here, so Bind must run again after a purchase to replace the price with
  // the mark.
  m_inInventory = std::ranges::count(PlayerData::instance().emoticons, newType) > 0;
  priceAmountLabel->text = ToText(Constants::EmoticonDiamondPrice);
  priceObject->SetActive(!m_inInventory);
  obtainedGO->SetActive(m_inInventory);
}

}  // namespace Viza
