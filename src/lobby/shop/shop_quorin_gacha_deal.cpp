/*
 * Keeps two ticket chests up to date. A change of the gacha or of the player's data binds both
 * again, while a change of one kind of ticket rewrites just the ticket label of the chest that
 * uses it.
 */
#include "lobby/shop/shop_quorin_gacha_deal.h"

#include "core/content/example_content.h"
#include "lobby/shop/ticket_chest.h"
#include "player/changes/player_data_manager.h"
#include "player/player_data.h"
#include "player/player_data_ready.h"

namespace Viza {

REGISTER_COMPONENT(ShopQuorinGachaDeal);

void ShopQuorinGachaDeal::Init() {
  PlayerData::instance().GachaChanged.Add(this, &ShopQuorinGachaDeal::BindItem);
  playerDataChanged->Add(this, &ShopQuorinGachaDeal::BindItem);
  PlayerDataManager& changes = PlayerDataManager::instance();
  using Change = const PlayerDataChangeArgument&;
  changes.OnCoopTicketChanged.Add(this, [this](Change) { quorin->BindTicketLabel(); });
  changes.OnPlatinumTicketChanged.Add(this, [this](Change) { platinum->BindTicketLabel(); });
  BindItem();
}

void ShopQuorinGachaDeal::BindItem() {
  quorin->Bind(GachaChestType::Quorin);
  platinum->Bind(GachaChestType::Platinum);
}

void ShopQuorinGachaDeal::Preview() {
  LoadExampleContent();
  PlayerData& player = PlayerData::instance();
  // These values have to be in place before Init, because its call of BindItem draws them.
  player.ticket.CoopReward = 32;
  player.gacha.quorin.adWatchedAt = TimeHelper::NowTimestamp();
  player.gacha.platinum.guarantees = {0, 0, 0, 9};
  Init();
}

}  // namespace Viza
