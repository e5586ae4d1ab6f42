#include "popups/progression/tower_upgrade.h"

#include "core/popups/alert_popup.h"
#include "core/popups/spinner_popup.h"
#include "core/popups/toast_message.h"
#include "core/sound/play_sound.h"
#include "engine/format.h"
#include "player/backend/deck_component.h"
#include "player/backend/failure_text.h"
#include "player/changes/player_cache.h"
#include "player/player_data.h"
#include "player/session/auth_manager.h"
#include "rules/towers/king_tower_rule.h"
#include "rules/towers/rarity_rule.h"
#include "texts/enum_texts.h"
#include "texts/failures.h"
#include "texts/towers.h"

namespace Viza {

namespace {

void ShowErrorToast(std::string_view reason) { ToastMessage::instance()->ShowMessageWithSound(reason); }

void ShowErrorPopup(std::string_view title, std::string_view reason) {
  PlaySound("Error1");
  AlertPopup::Open(title, reason);
}

/// Shows why the request has failed. The account has already been read again, so the popup behind the
/// message shows the current price.
void ShowRequestFailure(const std::string& reason) {
  ShowErrorPopup(Texts::requestFailed(), FailureText(reason));
}

/// Subtracts the coins, and notifies the popups and pages that show the account.
void SubtractCoinsAndNotify(int coins, Vec2 from, bool isOnDeck) {
  PlaySound("BuyByCoin");
  PlayerCache::instance().UpdateCoins(-coins, from, false, false, FlyingType::Default);
  AuthManager::instance().InvokePlayerDataChanged();
  if (isOnDeck) PlayerData::instance().InvokeSelectDeckIndexChanged();
}

}  // namespace

void TowerUpgrade::ShowPrice(Button& button, Label& price, int cost, bool hasEnoughCards) {
  const bool hasEnoughCoins = PlayerData::instance().Coins() >= cost,
             isReady = hasEnoughCards && hasEnoughCoins;
  price.text = ToText(cost, "N0");
  price.colour = hasEnoughCoins ? kWhite : Colour{1, 0.35f, 0.35f, 1};
  button.sprite = isReady ? "button/green" : "button/dark";
  button.pressedSprite = isReady ? "button/green_pressed" : "button/dark_pressed";
}

void TowerUpgrade::Upgrade(VizaType type, int addLevel, int coins, Vec2 from,
                           std::function<void()> onUpgraded) {
  const PlayerData& player = PlayerData::instance();
  const auto tower = player.GetViza(type);
  if (!tower) return ShowErrorToast(Format(Texts::noTower(), Texts::GetVizaInfo(type).fullName));
  if (player.Coins() < coins) return ShowErrorToast(Texts::lackOfCoinsText());
  const Rarity rarity = RarityRule::GetRarity(type);
  if (addLevel < 1 ||
      addLevel > RarityRule::GetUpgradableLevel(rarity, tower->ClassLevel, tower->Count, player.Coins()))
    return ShowErrorToast(Texts::lackOfTowersText());

  const auto hideSpinner = ShowSpinner();
  const auto done = [=] {
    PlayerCache::instance().UpdateSingleViza(type, 0, addLevel);
    SubtractCoinsAndNotify(coins, from, PlayerData::instance().IsOnCurrentDeck(type));
    hideSpinner();
    onUpgraded();
  };
  const auto failed = [=](const std::string& reason) {
    hideSpinner();
    ShowRequestFailure(reason);
  };
  if (addLevel == 1) return DeckComponent::UpgradeNormalTower(type, coins, done, failed);
  DeckComponent::UpgradeQuickNormalTower(type, addLevel, coins, done, failed);
}

void TowerUpgrade::Upgrade(KingTowerType type, int coins, Vec2 from, std::function<void()> onUpgraded) {
  const PlayerData& player = PlayerData::instance();
  const auto king = player.GetKing(type);
  if (!king) return;
  const Rarity rarity = KingTowerRule::GetRarity(type);
  if (KingTowerRule::IsMaxClassLevel(rarity, king->ClassLevel)) return;
  if (player.Coins() < coins) return ShowErrorPopup(Texts::lackOfCoinsTitle(), Texts::lackOfCoinsText());
  if (!KingTowerRule::IsUpgradable(rarity, king->ClassLevel, king->Count))
    return ShowErrorPopup(Texts::lackOfKingTowersTitle(), Texts::lackOfKingTowersText());

  const auto hideSpinner = ShowSpinner();
  DeckComponent::UpgradeKingTower(
      type, coins,
      [=] {
        PlayerCache::instance().UpdateKingTower(type, 0, 1);
        SubtractCoinsAndNotify(coins, from, PlayerData::instance().IsOnCurrentDeck(type));
        hideSpinner();
        onUpgraded();
      },
      [=](const std::string& reason) {
        hideSpinner();
        ShowRequestFailure(reason);
      });
}

}  // namespace Viza
