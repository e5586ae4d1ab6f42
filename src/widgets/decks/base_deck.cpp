/*
 * Keeps a deck view in step with the player's selection. OnFrame registers the handlers a single
 * time, and from then on each reported change goes through OnSelectDeckIndexChanged to the tabs,
 * to ShowDeck and to the inventory notification.
 */
#include "widgets/decks/base_deck.h"

#include "core/app_service.h"
#include "core/badges/ui_notification_manager.h"
#include "player/player_data.h"
#include "player/player_data_ready.h"
#include "player/session/auth_manager.h"
#include "rules/towers/viza_type.h"
#include "widgets/tabs/tab_group.h"

namespace Viza {

/// Waits for the player's records and the tabs, and then shows the deck.
void BaseDeck::OnFrame() {
  if (m_isBound || !isPlayerDataReady || (tabGroup && !tabGroup->IsReady())) return;
  m_isBound = true;
  PlayerData& player = PlayerData::instance();
  if (tabGroup)
    tabGroup->onTabSelected.Add(this, [](int index) { PlayerData::instance().SelectAndSaveDeck(index); });
  player.SelectDeckIndexChanged.Add(this, &BaseDeck::OnSelectDeckIndexChanged);
  AuthManager::instance().OnPlayerDataChanged.Add(
      this, [this] { OnSelectDeckIndexChanged(PlayerData::instance().SelectedDeck()); });
  // The handlers report only later changes, so the current deck has to be shown here once.
  OnSelectDeckIndexChanged(player.SelectedDeck());
}

void BaseDeck::OnSelectDeckIndexChanged(int index) {
  if (tabGroup) tabGroup->SetTabs(index);
  // Without a current deck, the view keeps what it showed, but the notification is still updated.
  if (const Deck* deck = PlayerData::instance().CurrentDeck()) ShowDeck(*deck);
  AppService::UINotification().InvokeInventoryNotificationChanged();
}

void BaseDeck::Preview() {
  using enum VizaType;
  ShowDeck({KingTowerType::Frozen, {Fire, Electric, Wind, Speed, SolarWind}});
}

}  // namespace Viza
