/*
 * Shows the player's current cardChest with its level, the progress to the next level and the
 * tickets owned. Changes of the tickets or of the co-op chest progress refresh the display. A tap
 * opens an information popup, whose callback leads to Buy once the player has chosen a count.
 */
#include "lobby/shop/shop_quori_ticket_item.h"

#include "core/scenes/spotlight.h"
#include "engine/format.h"
#include "engine/json.h"
#include "player/changes/player_data_manager.h"
#include "player/player_data.h"
#include "popups/progression/chest_info_popup.h"
#include "popups/shop/shop_purchase.h"
#include "rules/battles/coop_rule.h"
#include "rules/quests/quest_kinds.h"
#include "rules/ranks/trophy_rule.h"
#include "rules/rewards/chest_type_helper.h"
#include "rules/title_data.h"
#include "texts/failures.h"
#include "texts/modes.h"
#include "texts/shop.h"
#include "texts/text_formats.h"
#include "widgets/cards/viza_gauge.h"
#include "widgets/goods/pending_cover.h"
#include "widgets/pictures/ui_pools.h"

namespace Viza {

REGISTER_COMPONENT(ShopQuoriTicketItem);

void ShopQuoriTicketItem::OnStarted() {
  PlayerDataManager::instance().OnCoopTicketChanged.Add(
      this, [this](const PlayerDataChangeArgument&) { SetTicketCount(); });
  PlayerData::instance().GameProgressChanged.Add(this, [this](ProgressType type) {
    if (type == ProgressType::BuyCoopChest) SetItem();
  });
}

void ShopQuoriTicketItem::SetItem() {
  SetTitleAndGauge();
  SetTicketCount();
  const auto& offer = PlayerData::instance().cardChest;
  // Without an offer, the level, gauge and ticket count above are still up to date, but the
  // picture and the number of towers stay as they were.
  if (!offer || offer->name.empty()) return;
  mainChestImage->sprite = UIPools::GetImageSprite(ChestTypeHelper::GetChestBoxType(offer->name));
  // Counts the guaranteed towers only. Entries of 10 towers at a chance of 100 and 5 at a chance
  // of 40 give x10.
  int towers = 0;
  for (const ChestViza& cards : offer->chest.towers)
    if (cards.chance >= 100) towers += cards.amount;
  towersLabel->text = Format("x{0}", towers);
}

void ShopQuoriTicketItem::SetTitleAndGauge() {
  using namespace QuorinChestRule;
  const int bought = PlayerData::instance().CardChestBuyCount(), level = GetChestLevel(bought);
  // The gauge counts purchases within the current level. If the level runs from 10 to 30 purchases
  // and 14 were made, it gets 4 of 20. At the highest level there is no next goal, and the maximum
  // passed is 0.
  const int begin = GetChestBuyCount(level - 1), end = GetChestBuyCount(level);
  chestLevelLabel->text = Format(Texts::dungeonLevelShortFormat(), level);
  gauge->SetGauge(bought - begin, level < MAX_CHEST_LEVEL ? end - begin : 0);
}

void ShopQuoriTicketItem::SetTicketCount() {
  const int tickets = PlayerData::instance().CoopTickets(),
            price = CoopRule::GetChestPriceInTickets(TitleData::instance().garage(), 1);
  const std::string owned = Texts::GetCommonInt(tickets, true);
  ticketCount->text =
      Format(tickets < price ? "<color=#FF4500>{0}</color> / {1}" : "{0} / {1}", owned, price);
}

void ShopQuoriTicketItem::OnClick() {
  const auto& offer = PlayerData::instance().cardChest;
  if (!offer || pendingCover->IsPending()) return;
  const int price = CoopRule::GetChestPriceInTickets(TitleData::instance().garage(), 1);
  // The offer can change while the popup is open. The callback therefore keeps the offer as JSON
  // and refuses to buy if the current one differs. It also holds a Ref to this item and tests it
  // before use. The price is the one from the time of the tap: three chests at 10 tickets cost 30.
  Spotlight::sceneCommand()->OpenPopup<ChestInfoPopup>([&](ChestInfoPopup& popup) {
    popup.SetPopupAsQuoriChest(
        *offer,
        [price, shownOffer = WriteJson(offer), self = Ref<ShopQuoriTicketItem>(this)](int count) {
          if (shownOffer != WriteJson(PlayerData::instance().cardChest))
            return ShopPurchase::ShowPurchaseError(Texts::alertPopupBuyDailyDealFailedWithRefresh());
          if (self) self->Buy(count, price * count);
        },
        {});
  });
}

void ShopQuoriTicketItem::Buy(int count, int tickets) {
  // OnClick can't check this, because the count, and with it the total price, is chosen later in
  // the popup.
  if (PlayerData::instance().CoopTickets() < tickets)
    return ShopPurchase::ShowPurchaseError(Texts::alertPopupFailedWithTicket());
  if (pendingCover->IsPending()) return;
  ShopPurchase::PlayClickSound(PriceType::CoopTicket);
  const Vec2 from = Object().WorldPosition();
  ShopComponent::BuyCardCoopChest(count, {PriceType::CoopTicket, tickets}, from,
                                  ShopPurchase::MakePurchaseHandler(from), ShopPurchase::ShowRequestError,
                                  ShopPurchase::CoverScreen(*pendingCover));
}

}  // namespace Viza
