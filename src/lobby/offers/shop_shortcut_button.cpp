/*
 * Keeps the shortcut to the package offers in step with the player data: which buttons are
 * visible, how much time each shows and what a tap opens. Data events lead to RefreshShortcuts,
 * which fills in the pictures and then calls UpdateRemainingTimes; a timer repeats only that
 * second step. Visibility is decided there alone during normal use, and OnOffersClicked relies on
 * it. Offers aren't stored in the component but looked up again for each update and tap, since
 * they can end or be bought in between.
 */
#include "lobby/offers/shop_shortcut_button.h"

#include <algorithm>

#include "core/app_service.h"
#include "core/components/tier_icon.h"
#include "core/platform/tracking_manager.h"
#include "core/scenes/spotlight.h"
#include "engine/format.h"
#include "engine/ui/button.h"
#include "player/player_data.h"
#include "player/player_data_helper.h"
#include "player/player_data_ready.h"
#include "popups/shop/hot_deal_popup.h"
#include "popups/shop/package_popup.h"
#include "rules/rewards/garage.h"
#include "texts/time_texts.h"
#include "widgets/goods/package_offer.h"
#include "widgets/has_touch_begun_outside.h"
#include "widgets/pictures/ui_pools.h"

namespace Viza {

REGISTER_COMPONENT(ShopShortcutButton);

// ---- The current offers

static const OncePackageDeal* FindStarterPack() {
  // StarterPackageAvailable has to guarantee that `specialDeal` is set and its list isn't empty,
  // because both are used unchecked. The pointer leads into the player data, so use it at once and
  // don't keep it.
  const PlayerData& player = PlayerData::instance();
  return player.StarterPackageAvailable() ? &player.specialDeal->oncePackageDeals.front() : nullptr;
}

static std::optional<TierPackageDeal> FindTierPack() {
  // The deal is returned as a copy, because `active` ends with this function and a pointer into it
  // would dangle.
  const auto active = PlayerData::instance().ActiveTierPackages();
  return active.empty() ? std::nullopt : std::optional(active.front());
}

static const GarageSeasonPackage* FindSeasonPackage() {
  const GarageSeasonPackage* package = nullptr;
  return PlayerDataHelper::IsSeasonPackageAvailable(package) ? package : nullptr;
}

/// Returns the time at which the last unpurchased package of the hot deal ends; 0 if none is left.
static int HotDealEndsAt() {
  int end = 0;
  if (const auto& deal = PlayerData::instance().hotDeal)
    for (const HotDealUpgradePackage& package : deal->upgradePackages)
      if (!package.purchased) end = std::max(end, package.expiredAt);
  // With unpurchased packages ending at 60 and 80 and a purchased one at 100, `end` is 80. The
  // result is 80 until that moment and 0 from then on, so 0 also stands for a missing deal.
  return end > TimeHelper::NowTimestamp() ? end : 0;
}

// ---- The buttons

void ShopShortcutButton::OnCreated() {
  PlayerData& player = PlayerData::instance();
  player.SpecialDealChanged.Add(this, [this](const std::string&) { RefreshShortcuts(); });
  player.HotDealChanged.Add(this, &ShopShortcutButton::RefreshShortcuts);
  playerDataChanged->Add(this, &ShopShortcutButton::RefreshShortcuts);
  // The events report only later changes, so this call shows the offers that exist already.
  RefreshShortcuts();
}

void ShopShortcutButton::RefreshShortcuts() {
  const auto tierPack = FindTierPack();
  if (tierPack) tierIcon->SetTier(tierPack->tier);
  if (const GarageSeasonPackage* package = FindSeasonPackage()) {
    // Ids are shown one higher, so id 0 reads "P1".
    seasonPackageNum->text = Format("P{0}", package->id + 1);
    seasonPackageTower->Object().SetActive(!package->towers.empty());
    // back() needs at least one tower. Without any, the picture is hidden, so that the sprite of
    // an earlier package doesn't stay visible.
    if (!package->towers.empty())
      seasonPackageTower->sprite = UIPools::GetVizaInventorySprite(package->towers.back().towerType);
  }
  UpdateRemainingTimes();
}

/// Shows the time until `end`, and returns `end`. If `end` has passed, hides the button and returns nothing.
static std::optional<int> UpdateRemainingTime(SceneObject& button, Label& text, int end) {
  // Callers pass 0 for a missing offer. That time is long past, so the button disappears in the
  // same way as for an expired offer.
  const Ticks left = TimeHelper::LeftTicks(end);
  button.SetActive(left >= Ticks::zero());
  if (left < Ticks::zero()) return std::nullopt;
  text.text = TimeHelper::ToShortString(left);
  return end;
}

void ShopShortcutButton::UpdateRemainingTimes() {
  const OncePackageDeal* starterPack = FindStarterPack();
  const auto tierPack = FindTierPack();
  const GarageSeasonPackage* seasonPackage = FindSeasonPackage();
  std::optional<int> earliestEnd;
  // Building this list is what updates the four buttons; the loop then only looks for the minimum.
  // If the tier pack ends at 500, the hot deal at 300 and the others are missing, `earliestEnd` is
  // 300.
  for (const auto end :
       {UpdateRemainingTime(*starterPackButton, *starterPackText, starterPack ? starterPack->expiredAt : 0),
        UpdateRemainingTime(*tierPackButton, *tierPackText, tierPack ? tierPack->expiredAt : 0),
        UpdateRemainingTime(*seasonPackageButton, *seasonPackageText,
                            seasonPackage ? OfferOf(*seasonPackage).expiredAt : 0),
        UpdateRemainingTime(*hotDealButton, *hotDealText, HotDealEndsAt())})
    if (end && (!earliestEnd || *end < *earliestEnd)) earliestEnd = end;
  // The main button counts down to the offer that ends first. With no offer left, 0 hides it, and
  // the list is closed too, as nothing would remain in it.
  UpdateRemainingTime(*offersButton, *offersText, earliestEnd.value_or(0));
  if (!earliestEnd) CloseOffersList();
}

void ShopShortcutButton::OnFrame() {
  // The ticker is asked only once the player data is ready, because the update reads the offers
  // from it.
  if (isPlayerDataReady && m_updateTimer.TryTick()) UpdateRemainingTimes();
  if (offersList->IsSelfActive() && HasTouchBegunOutside(Object())) CloseOffersList();
}

bool ShopShortcutButton::CloseOffersList() {
  const bool wasOpen = offersList->IsSelfActive();
  offersList->SetActive(false);
  return wasOpen;
}

void ShopShortcutButton::OnOffersClicked() {
  std::vector<Button*> buttons;
  for (const auto& button : {starterPackButton, tierPackButton, seasonPackageButton, hotDealButton})
    if (button->IsSelfActive()) buttons.push_back(button->Get<Button>());
  // A single offer needs no list: its button is clicked in code, so the handler bound to it runs
  // as for a real tap. Otherwise the tap opens or closes the list.
  if (buttons.size() == 1) return buttons.front()->Click();
  offersList->SetActive(!offersList->IsSelfActive());
}

void ShopShortcutButton::OpenPackagePopup(const PackageOffer& offer) {
  Spotlight::sceneCommand()->OpenPopup<PackagePopup>([&](PackagePopup& popup) {
    popup.SetPackage(offer);
    // The player may have bought the package in the popup, so the buttons are brought up to date
    // when it closes.
    popup.onClose.Add(this, &ShopShortcutButton::RefreshShortcuts);
  });
}

void ShopShortcutButton::StarterPackButtonClick() {
  AppService::Tracking().Event("act_open_shortcut_starter_pack_button");
  // OpenStarterPack also calls this after a server reply, without a tap, so the offer may be
  // absent; then no popup opens.
  if (const OncePackageDeal* deal = FindStarterPack()) OpenPackagePopup(OfferOf(*deal));
}

void ShopShortcutButton::OnTierPackButtonClicked() {
  AppService::Tracking().Event("act_open_shortcut_tier_pack_button");
  if (const auto deal = FindTierPack()) OpenPackagePopup(OfferOf(*deal));
}

void ShopShortcutButton::OnSeasonPackageButtonClicked() {
  const GarageSeasonPackage* package = FindSeasonPackage();
  // The package can end between the last update and the tap. The refresh then hides the outdated
  // button instead of opening a popup.
  if (!package) return RefreshShortcuts();
  AppService::Tracking().Event("act_open_shortcut_season_package_button");
  OpenPackagePopup(OfferOf(*package));
}

void ShopShortcutButton::OnHotDealButtonClicked() {
  // A result other than 0 also proves that `hotDeal` is set, which the dereference below depends
  // on.
  if (HotDealEndsAt() == 0) return RefreshShortcuts();
  Spotlight::sceneCommand()->OpenPopup<HotDealPopup>(
      [](HotDealPopup& popup) { popup.SetPopup(*PlayerData::instance().hotDeal); });
}

void ShopShortcutButton::Preview() {
  for (const auto& button :
       {offersButton, starterPackButton, tierPackButton, seasonPackageButton, hotDealButton})
    button->SetActive(true);
}
void ShopShortcutButton::PreviewOpen() {
  Preview();
  // Preview has made all four offer buttons active, so this toggles the list rather than clicking
  // a single offer.
  OnOffersClicked();
}

}  // namespace Viza
