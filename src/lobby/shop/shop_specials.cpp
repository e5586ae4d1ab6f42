/*
 * Gathers the offers that the player can currently see into three lists and shows each list in its
 * own row of pages. A change of the special deal or the player's data rebuilds the three rows
 * together. While the section is visible, a timer looks for expired offers and requests new ones
 * when they are due. A tap on an item opens the popup that fits its offer.
 */
#include "lobby/shop/shop_specials.h"

#include <algorithm>
#include <ranges>

#include "core/content/example_content.h"
#include "core/scenes/spotlight.h"
#include "player/badges/sealed_contents_manager.h"
#include "player/player_data.h"
#include "player/player_data_helper.h"
#include "player/player_data_ready.h"
#include "player/player_progress.h"
#include "popups/season/season_pass_quori_popup.h"
#include "popups/shop/package_popup.h"
#include "popups/shop/shop_purchase.h"
#include "rules/player_types.h"
#include "rules/ranks/trophy_rule.h"
#include "rules/rewards/garage.h"
#include "rules/towers/viza_type.h"
#include "widgets/goods/shop_special_item.h"
#include "widgets/ui_page_controller.h"

namespace Viza {

REGISTER_COMPONENT(ShopSpecials);

// ---- Offers

static std::vector<PackageOffer> ExtraOffers() {
  // Stays empty if there is no special deal, or if its extra deals were all bought or have
  // expired.
  std::vector<PackageOffer> offers;
  if (const auto& special = PlayerData::instance().specialDeal)
    for (const ExtraDeal& deal : special->extraDeals)
      if (!deal.purchased && !OfferOf(deal).HasExpired()) offers.push_back(OfferOf(deal));
  return offers;
}

/// Returns the current one-time package, if there is one, and packages for tiers that the player has reached.
/// Omits the starter pack if it is still sealed or the lobby still has to announce it.
static std::vector<PackageOffer> PersonalOffers() {
  constexpr int kMaxTierPackages = 4;
  const PlayerData& player = PlayerData::instance();
  std::vector<PackageOffer> offers;
  // This test must come first: the next line reads specialDeal and the front of its list without
  // checking either, so it relies on an active package being there.
  if (player.IsOncePackageActive()) {
    const OncePackageDeal& once = player.specialDeal->oncePackageDeals.front();
    if (once.onceId != "starter" || player.StarterPackageAvailable()) offers.push_back(OfferOf(once));
  }
  // Of six active tier packages, the first four are taken. Together with the one-time package the
  // list has at most five offers.
  for (const TierPackageDeal& deal : player.ActiveTierPackages() | std::views::take(kMaxTierPackages))
    offers.push_back(OfferOf(deal));
  return offers;
}

static std::vector<PackageOffer> SeasonOffers() {
  std::vector<PackageOffer> offers;
  // This condition applies to the pass alone. The season package below has its own test, so it can
  // be offered without the pass.
  const bool isSeasonOpen =
      SealedContentsManager::instance().IsUnsealed(SealedContentsTypes::Season).Unsealed && IsSeasonOngoing();
  if (isSeasonOpen && !PlayerData::instance().season.PassQuori) offers.push_back(OfferOfPass());
  // The call below sets this pointer through a reference. It is read only if the call returns
  // true.
  const GarageSeasonPackage* package = nullptr;
  if (PlayerDataHelper::IsSeasonPackageAvailable(package)) offers.push_back(OfferOf(*package));
  return offers;
}

// ---- The rows, and requests for new offers

static std::vector<ShopSpecialItem*> ItemsOf(const UIPageController& row) {
  // Each page must carry a ShopSpecialItem, because the callers use these pointers without a null
  // check.
  std::vector<ShopSpecialItem*> items;
  for (const Ref<SceneObject>& page : row.Pages()) items.push_back(page->Get<ShopSpecialItem>());
  return items;
}

// Item i shows offer i. Two offers on four pages leave pages 2 and 3 hidden, six offers on four
// pages lose the last two, and an empty list hides the row. A hidden item keeps the offer it had
// before. The row is refreshed last, when it is settled which pages are active.
static void ShowOffers(UIPageController& row, const std::vector<PackageOffer>& offers) {
  const auto items = ItemsOf(row);
  row.Object().SetActive(!offers.empty());
  for (std::size_t i = 0; i < items.size(); ++i) {
    items[i]->Object().SetActive(i < offers.size());
    if (i < offers.size()) items[i]->SetItem(offers[i]);
  }
  row.Refresh();
}

void ShopSpecials::Init() {
  PlayerData::instance().SpecialDealChanged.Add(this, [this](const std::string&) { Bind(); });
  playerDataChanged->Add(this, &ShopSpecials::Bind);
  // One handler per item is enough. Open reads the offer at the time of the tap, so Bind can put
  // other offers into the items without touching the handlers.
  for (const auto& row : {extraParent, specialParent, seasonParent})
    for (ShopSpecialItem* item : ItemsOf(*row))
      item->onClicked = [this](ShopSpecialItem& tapped) { Open(tapped); };
  Bind();
}

void ShopSpecials::Bind() {
  const auto extra = ExtraOffers(), players = PersonalOffers(), season = SeasonOffers();
  Object().SetActive(!extra.empty() || !players.empty() || !season.empty());
  ShowOffers(*extraParent, extra);
  ShowOffers(*specialParent, players);
  ShowOffers(*seasonParent, season);
}

void ShopSpecials::OnFrame() {
  // The timer is tested last, so it isn't advanced while the section is hidden or the player's
  // data isn't ready.
  if (!visible || !isPlayerDataReady || !m_updateTimer.TryTick()) return;
  // Inactive items are left out because they may still hold an old offer. Once that had expired,
  // it would cause a new Bind at each tick.
  const auto hasExpiredOffer = [](const Ref<UIPageController>& row) {
    return std::ranges::any_of(ItemsOf(*row), [](const ShopSpecialItem* item) {
      return item->Object().IsSelfActive() && item->Offer().HasExpired();
    });
  };
  if (hasExpiredOffer(extraParent) || hasExpiredOffer(specialParent) || hasExpiredOffer(seasonParent)) Bind();
  CheckSpecialDeal();
}

/// Requests the offers again if the last request was more than kMinRequestIntervalSeconds ago, or if the
/// player's tier has changed since then. Does nothing while a tier package is offered.
void ShopSpecials::CheckSpecialDeal() {
  constexpr int kMinRequestIntervalSeconds = 600;
  PlayerData& player = PlayerData::instance();
  // The first test also protects the reads of specialDeal below.
  if (!player.specialDeal || player.IsTierPackageActive()) return;
  const int now = TimeHelper::NowTimestamp();
  // With the same tier and a last update at 1,000, nothing happens up to and including 1,600, and
  // a request goes out from 1,601 on. A different tier skips the wait.
  if (player.specialDeal->lastTier == TrophyRule::GetTier(player.BattleTrophy()) &&
      player.specialDeal->updatedAt >= now - kMinRequestIntervalSeconds)
    return;
  // Set before the request is sent, so that with an unchanged tier the next ticks wait out the
  // interval even if no answer has arrived.
  player.specialDeal->updatedAt = now;
  PlayerData::CheckSpecialDeal("PladerDataUpdate");
}

// ---- Taps and previews

/// Opens the offer's popup, and covers the item until the popup is closed.
void ShopSpecials::Open(ShopSpecialItem& item) {
  BaseScene& scene = *Spotlight::sceneCommand();
  // The pass has a popup of its own. Its item can still be on screen when the season has ended,
  // because rows change only in Bind, so the season is checked again and a late tap does nothing.
  if (item.Offer().type != ShopSpecialItemType::PassQuori) {
    scene.OpenPopup<PackagePopup>([&](PackagePopup& popup) {
      popup.SetPackage(item.Offer());
      popup.onClose.Add(&popup, ShopPurchase::CoverOffer(item.Cover()));
    });
  } else if (IsSeasonOngoing()) {
    scene.OpenPopup<SeasonPassQuoriPopup>([&](SeasonPassQuoriPopup& popup) {
      popup.onClose.Add(&popup, ShopPurchase::CoverOffer(item.Cover()));
    });
  }
}

// Fills the rows directly, without Bind, so what they show doesn't depend on the deals in the
// example content. The next Bind replaces these offers.
void ShopSpecials::Preview() {
  LoadExampleContent();
  // A little over 38 hours from now.
  const int soon = TimeHelper::NowTimestamp() + 137'000;
  const ExtraDeal extra{.extraId = "epic",
                        .chestId = "epic",
                        .priceType = PriceType::Diamond,
                        .priceAmount = 120,
                        .expiredAt = soon};
  const TierPackageDeal tier{.tier = 5,
                             .valuable = 6,
                             .productId = "dm.limited.pack5900",
                             .chestItems = {{.id = "diamond", .amount = 1}, {.id = "gold", .amount = 2}},
                             .coin = 20'000,
                             .diamond = 500,
                             .expiredAt = soon};
  ShowOffers(*extraParent, {OfferOf(extra)});
  ShowOffers(*specialParent, {OfferOf(tier), OfferOf(tier)});
  ShowOffers(*seasonParent,
             {OfferOf(GarageSeasonPackage{.valuable = 4,
                                          .productId = "dm.limited.pack12000",
                                          .towers = {{VizaType::Laser, 20}, {VizaType::SolarWind, 2, 1}},
                                          .coin = 20'000,
                                          .diamond = 1'200})});
}
void ShopSpecials::PreviewStarter() {
  // Loads the example content too. The three rows that it fills are then replaced, and the empty
  // list hides the first one.
  Preview();
  ShowOffers(*extraParent, {});
  ShowOffers(*specialParent, {OfferOf(OncePackageDeal{.onceId = "starter",
                                                      .valuable = 10,
                                                      .shopId = "starter",
                                                      .productId = "dm.limited.pack1200",
                                                      .chestItems = {{.id = "starter", .amount = 1}},
                                                      .coin = 5'000,
                                                      .diamond = 300,
                                                      .expiredAt = TimeHelper::NowTimestamp() + 3'000})});
  ShowOffers(*seasonParent, {OfferOfPass()});
}

}  // namespace Viza
