/*
 * Assigns the player's chest offers to a fixed set of shop items by position, and does so again
 * when the player's data or the daily deal changes. Items without an offer are hidden.
 */
#include "lobby/shop/shop_quori_chests.h"

#include "core/app_service.h"
#include "core/content/example_content.h"
#include "core/platform/customer_support_manager.h"
#include "lobby/shop/shop_item.h"
#include "lobby/shop/shop_quori_ticket_item.h"
#include "player/player_data.h"
#include "player/player_data_ready.h"
#include "rules/ranks/trophy_rule.h"
#include "rules/title_data.h"

namespace Viza {

REGISTER_COMPONENT(ShopQuoriChests);

void ShopQuoriChests::Init() {
  ShopItem::LinkPurchases(items);
  playerDataChanged->Add(this, &ShopQuoriChests::Refresh);
  PlayerData::instance().DailyDealChanged.Add(this, &ShopQuoriChests::Refresh);
  Refresh();
}

/// Shows the chests. The first of `quoriChests` is skipped, because it is the chest for tickets, which
/// `ticketItem` shows.
void ShopQuoriChests::Refresh() {
  const PlayerData& player = PlayerData::instance();
  // The tier comes from the maximum of trophies, not the current number, so a chest doesn't lock
  // again when trophies are lost.
  const int tier = TrophyRule::GetTier(player.MaxBattleTrophy());
  ticketItem->SetItem();
  for (std::size_t i = 0; i < items.size(); ++i) {
    // With four quoriChests, items 0 to 2 show offers 1 to 3, and item 3 is hidden. The 1 is added
    // to i, not subtracted from the size, because the unsigned size of an empty list would wrap
    // around.
    const bool isOffered = i + 1 < player.quoriChests.size();
    items[i]->Object().SetActive(isOffered);
    if (!isOffered) continue;
    const QuoriChest& offer = player.quoriChests[i + 1];
    items[i]->SetQuoriChest(offer);
    items[i]->SetLocked(TrophyRule::GetRequiredTier(offer.chest.id), tier);
  }
}

void ShopQuoriChests::OnClickedInfoButton() { AppService::CustomerSupport().OpenQuoriMarket(); }

void ShopQuoriChests::Preview() {
  LoadExampleContent();
  PlayerData& player = PlayerData::instance();
  player.quoriChests = TrophyRule::GetQuoriChests(TitleData::instance().garage(), 1'000, 30);
  player.cardChest = TrophyRule::GetCardChest(TitleData::instance().garage(), 1'000, 30);
  Refresh();
}

}  // namespace Viza
