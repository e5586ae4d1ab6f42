/*
 * Brings the player into the shop and gives the shop tests their common tools. The constructor
 * opens the shop panel and waits, after which components can be looked up, popups closed and
 * balances compared. Changes to the player go through whole records that are copied, edited and
 * written back.
 */
#pragma once
#include <string>
#include <vector>

#include "fixtures/in_the_lobby.h"
#include "lobby/scene/main_scene.h"
#include "lobby/shop/shop_panel.h"
#include "popups/progression/chest_info_popup.h"
#include "popups/shop/shop_deal_popup.h"
#include "records/player_keys.h"

namespace Viza {

/// A player in the shop. The game has its own server, which processes the purchases.
class InTheShop : public InTheLobby {
 protected:
  InTheShop() {
    MainScene::Instance()->FocusPanelItem(PanelContentType::ShopDaily);
    Wait(2);
  }
  void SetTrophies(int trophies) {
    PlayerData_Player record = player.player;
    record.battle_trophy = record.max_battle_trophy = trophies;
    ChangeRecord(PlayerDataKey::player, record);
  }
  template <class T>
  T& FindInShop(std::size_t index = 0) {
    // The index counts the matches in search order, and at() throws if there are too few of them.
    std::vector<T*> found;
    MainScene::Instance()->GetPanel<ShopPanel>()->Object().CollectHereAndBelow(found, true);
    return *found.at(index);
  }
  template <class T>
  static T& FrontPopupAs() {
    // Casting to a reference throws if another kind of popup is in front.
    return dynamic_cast<T&>(*Spotlight::sceneCommand()->GetCurrentPopup());
  }
  std::string CloseFrontPopup() {
    // Copied before closing, because the name is returned after the popup has gone.
    const std::string front(FrontPopupName());
    if (!front.empty()) Spotlight::sceneCommand()->CloseCurrentPopup();
    Wait(0.5f);
    return front;
  }
  /// Presses the buy button of the open popup.
  void PressBuyButton() {
    if (FrontPopupName() == "ChestInfoPopup") FrontPopupAs<ChestInfoPopup>().OnBuyButtonPressed();
    if (FrontPopupName() == "ShopDealPopup") FrontPopupAs<ShopDealPopup>().OnYesPressed();
  }
  int CountOwnedCards() const {
    int cards = 0;
    for (const InventoryViza& tower : player.NormalTowers()) cards += tower.Count;
    return cards;
  }
  std::vector<int> GetOwnedAmounts() const {
    return {player.Coins(), player.Diamonds(), player.CoopTickets(), player.DungeonHearts(),
            CountOwnedCards()};
  }
  /// Expects that the account has what the lobby shows.
  void ExpectSameAmountsOnServer() {
    // Noted before the reload, which replaces the client's amounts with those of the server.
    const auto shown = GetOwnedAmounts();
    ReloadAccount();
    EXPECT_EQ(GetOwnedAmounts(), shown);
  }
};

}  // namespace Viza
