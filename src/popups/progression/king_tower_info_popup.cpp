/*
 * Shows one king from the player's data and lets the player upgrade him or put him in the deck.
 * SetupAndOpen stores the king and calls Refresh, which fills the view and sets m_cost, the price
 * that Upgrade passes on. After an upgrade, KingTowerUpgradePopup takes over and returns through
 * its close callback, which starts the landing animation here. OnlyButtonClosable is set during
 * that animation, and Upgrade, Use and Close then do nothing.
 */
#include "popups/progression/king_tower_info_popup.h"

#include "battle/ui/towers/ui_king_tower_info.h"
#include "core/app_service.h"
#include "core/images/picture_colours.h"
#include "core/platform/tracking_manager.h"
#include "core/scenes/spotlight.h"
#include "core/sound/play_sound.h"
#include "engine/format.h"
#include "player/player_data.h"
#include "popups/progression/king_tower_upgrade_popup.h"
#include "popups/progression/tower_upgrade.h"
#include "rules/towers/king_tower_rule.h"
#include "rules/towers/viza_type.h"
#include "texts/enum_texts.h"
#include "widgets/cards/deck_slot_king.h"
#include "widgets/cards/viza_gauge.h"

namespace Viza {

REGISTER_COMPONENT(KingTowerInfoPopup);

void KingTowerInfoPopup::SetupAndOpen(KingTowerType type, bool buttonless) {
  kingTowerType = type;
  m_hidesButtons = buttonless;
  // Also ends the landing state, as IsLanding reads this flag. If it were still set, the buttons
  // would ignore presses.
  OnlyButtonClosable = false;
  Refresh();
}

void KingTowerInfoPopup::Refresh() {
  const PlayerData& player = PlayerData::instance();
  const auto owned = player.GetKing(kingTowerType);
  // A king that the player doesn't own is shown with the values of level 1.
  const int classLevel = owned ? owned->ClassLevel : 1;
  const Rarity rarity = KingTowerRule::GetRarity(kingTowerType);
  const bool isMax = KingTowerRule::IsMaxClassLevel(rarity, classLevel);

  towerNameText->text = Texts::GetKingTextInfo(kingTowerType).fullName;
  kingTowerView->SetKingView(kingTowerType);
  light->colour = ColourOf(kingTowerType).WithAlpha(light->colour.a);
  if (owned) {
    // Count includes the cards already spent on earlier levels, so these are subtracted: a Count
    // of 60 with 40 spent fills the gauge with 20.
    kingTowerGauge->SetGauge(owned->Count - KingTowerRule::GetSpentCostTowerFraction(rarity, classLevel),
                             KingTowerRule::GetNextCostTowerFraction(rarity, classLevel));
  } else {
    kingTowerGauge->SetEmpty();
  }
  kingTowerInfo->Setup(kingTowerType, classLevel, !isMax);

  const bool canShowButtons = owned && !m_hidesButtons,
             canUse = canShowButtons && !player.IsOnCurrentDeck(kingTowerType);
  upgradeButton->Object().SetActive(canShowButtons && !isMax);
  m_cost = KingTowerRule::GetNextCostCoin(rarity, classLevel);
  // The check for owned comes first because there is no Count to read without it.
  TowerUpgrade::ShowPrice(*upgradeButton, *coinCostValueText, m_cost,
                          owned && KingTowerRule::IsUpgradable(rarity, classLevel, owned->Count));
  useButton->Object().SetActive(canUse);
  // The container is hidden if it would be empty, for example for a king at the highest level who
  // is already in the deck.
  buttonsObject->SetActive(canUse || (canShowButtons && !isMax));
}

void KingTowerInfoPopup::Close() {
  if (!IsLanding()) Popup::Close();
}

/// Animates the king's return to his place after an upgrade.
void KingTowerInfoPopup::PlayLandingAnimation() {
  constexpr float kFallSeconds = 0.36f;
  // Locks the popup until the callback clears the flag after 0.36 seconds. A new way out of this
  // animation has to clear it too.
  OnlyButtonClosable = true;
  kingAnimator->Play("FallingDown");
  CallAfter(kFallSeconds, [this] {
    kingTowerInfo->TriggerUpgradeEffect();
    OnlyButtonClosable = false;
  });
}

void KingTowerInfoPopup::Upgrade() {
  if (IsLanding()) return;
  const KingTowerType type = kingTowerType;
  TowerUpgrade::Upgrade(
      type, m_cost, upgradeButton->Object().WorldPosition(), [type, self = Ref<KingTowerInfoPopup>(this)] {
        AppService::Tracking().Event("act_inv_king_upgrade", {{"king_type", std::string(NameOf(type))}});
        Spotlight::sceneCommand()->OpenPopup<KingTowerUpgradePopup>([&](KingTowerUpgradePopup& popup) {
          popup.Setup(type, [self] {
            // The player may no longer have this popup open when the upgrade popup closes, so the
            // animation starts only if it still exists and is open.
            if (self && self->IsOpen()) self->PlayLandingAnimation();
          });
        });
      });
}

void KingTowerInfoPopup::Use() {
  // The landing check comes before the deck is changed, since Close would refuse to close the
  // popup during the landing. If the update fails, the popup stays open.
  if (IsLanding() || !PlayerData::instance().UpdateKingTower(kingTowerType)) return;
  PlaySound("EquipTowerToBag");
  AppService::Tracking().Event("act_inv_king_use", {{"king_type", std::string(NameOf(kingTowerType))}});
  Close();
}

void KingTowerInfoPopup::OnCreated() {
  Popup::OnCreated();
  TowerUpgrade::RefreshOnAccountChange(*this, &KingTowerInfoPopup::Refresh);
}

void KingTowerInfoPopup::Preview() {
  PlayerData::instance().kingTowers = {{{KingTowerType::Iron, 3}, 60}};
  PlayerData::instance().coins = 25'000;
  SetupAndOpen(KingTowerType::Iron);
}
void KingTowerInfoPopup::PreviewTooFewCoins() {
  PlayerData::instance().kingTowers = {{{KingTowerType::Frozen, 3}, 60}};
  PlayerData::instance().coins = 20;
  SetupAndOpen(KingTowerType::Frozen);
}
void KingTowerInfoPopup::PreviewMaxLevel() {
  PlayerData::instance().kingTowers = {{{KingTowerType::Iron, 10}, 6'000}};
  SetupAndOpen(KingTowerType::Iron);
}

}  // namespace Viza
