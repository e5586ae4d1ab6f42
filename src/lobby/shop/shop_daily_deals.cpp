/*
 * Connects the shared renewal logic of RenewedDeals to the daily deals in PlayerData, and adds the
 * free diamonds and two further ways to pay for a renewal. Change events lead to
 * OnDailyDealChanged and OnFreeDiamondDealChanged, which redraw their part from PlayerData. A
 * click on the renewal button takes the first way that applies: the quest, an advertisement, then
 * coins. UpdateRefreshButton tests the same conditions, so the two must be changed together.
 */
#include "lobby/shop/shop_daily_deals.h"

#include <algorithm>

#include "core/app_service.h"
#include "core/badges/ui_notification_manager.h"
#include "core/content/example_content.h"
#include "core/platform/customer_support_manager.h"
#include "core/platform/tracking_manager.h"
#include "core/platform/watch_advertisement.h"
#include "core/popups/spinner_popup.h"
#include "lobby/shop/shop_ad_item.h"
#include "lobby/shop/shop_item.h"
#include "player/backend/failure_text.h"
#include "player/player_data.h"
#include "player/player_data_ready.h"
#include "player/player_progress.h"
#include "rules/constants/lobby.h"
#include "rules/constants/placements.h"
#include "rules/quests/quest_bundle.h"
#include "rules/quests/quest_kinds.h"
#include "rules/ranks/trophy_rule.h"
#include "rules/rewards/reward_type.h"
#include "rules/rewards/reward_type_helper.h"
#include "rules/towers/viza_type.h"
#include "texts/common.h"
#include "texts/shop.h"

namespace Viza {

REGISTER_COMPONENT(ShopDailyDeals);

/// Whether the current quest is to renew the deals, and the player hasn't done so yet. The renewal is free
/// then.
static bool IsUnderRefreshMainQuest() {
  const MainQuest* quest = QuestHelper::GetCurrentMainQuest();
  return quest && quest->type == QuestType::RefreshDailyDeal &&
         QuestHelper::IsCurrentMainQuestAtStartingPoint();
}

// The state is read through a function at each use, so the base class sees new deals without being
// told. It returns nullopt until the deals are loaded, which the base class treats as zero
// renewals.
ShopDailyDeals::ShopDailyDeals()
    : RenewedDeals({.getRefreshState = []() -> std::optional<RefreshState> {
                      const auto& deal = PlayerData::instance().dailyDeal;
                      if (!deal) return std::nullopt;
                      return RefreshState{deal->refreshCount, deal->nextRefreshTimestamp};
                    },
                    .check = ShopComponent::CheckDailyDeal,
                    .renew = ShopComponent::RenewDailyDeal,
                    .renewedText = Texts::dailyMarketRefreshed}) {}

void ShopDailyDeals::Init() {
  ShopItem::LinkPurchases(items);
  PlayerData& player = PlayerData::instance();
  player.DailyDealChanged.Add(this, &ShopDailyDeals::OnDailyDealChanged);
  player.FreeDiamondDealChanged.Add(this, &ShopDailyDeals::OnFreeDiamondDealChanged);
  playerDataChanged->Add(this, &ShopDailyDeals::OnPlayerDataChanged);
  // Draws what is already loaded, as the handlers otherwise wait for the next change.
  OnPlayerDataChanged();
}

void ShopDailyDeals::OnPlayerDataChanged() {
  OnDailyDealChanged();
  OnFreeDiamondDealChanged();
}

void ShopDailyDeals::OnDailyDealChanged() {
  const PlayerData& player = PlayerData::instance();
  if (!player.dailyDeal) return;
  UpdateRefreshButton();
  const int tier = TrophyRule::GetTier(player.MaxBattleTrophy());
  for (const CommonReward& deal : player.dailyDeal->deals) {
    // A deal's id is its place among the items, whatever its order in the list. A negative id
    // becomes a huge number in the cast, so the bounds check skips it as well. With six items and
    // six tiers, ids 0 to 5 are shown.
    const auto index = static_cast<std::size_t>(deal.id);
    if (index >= std::min(items.size(), Constants::dailyDealUnlockTiers.size())) continue;
    items[index]->SetDailyDeal(deal);
    items[index]->SetLocked(Constants::dailyDealUnlockTiers[index], tier);
  }
  // The badge follows the first deal in the list. The check is needed because front() must not be
  // called on an empty vector.
  if (!player.dailyDeal->deals.empty())
    AppService::UINotification().Publish(NotificationType::ShopDailyFreeItem, 0,
                                         !player.dailyDeal->deals.front().collected);
}

void ShopDailyDeals::OnFreeDiamondDealChanged() { shopAdItem->SetItem(); }

void ShopDailyDeals::OnPanelVisible(bool visible) {
  RenewedDeals::OnPanelVisible(visible);
  if (visible) UpdateRefreshButton();
}

/// Updates the free diamonds' badge even while another page is shown.
void ShopDailyDeals::OnFrame() {
  RenewedDeals::OnFrame();
  // Needs a ticker of its own, because the base class stops ticking while the section is hidden.
  // The ticker isn't asked before the player data is ready.
  if (isPlayerDataReady && m_adUpdateTimer.TryTick()) shopAdItem->BindDynamic();
}

void ShopDailyDeals::SetItemsRenewing(bool renewing) {
  for (const Ref<ShopItem>& item : items) item->SetRenewing(renewing);
}

void ShopDailyDeals::UpdateRefreshButton() {
  // Must run first: the lines below replace the price text and the coin icon that it sets.
  RenewedDeals::UpdateRefreshButton();
  const bool isFreeForQuest = IsUnderRefreshMainQuest();
  if (isFreeForQuest) renewCostText->text = Texts::shopDailyDealRefreshFree();
  renewButtonNormal->SetActive(HasRenewalLeft());
  renewButtonDisabled->SetActive(!HasRenewalLeft());
  // At most one of the two icons is shown, and neither during the quest. With a limit of 1, a
  // count of 0 shows the advertisement and a count of 1 the coins.
  coinIconObject->SetActive(!isFreeForQuest && RefreshCount() >= Constants::DailyShopAdsRefreshLimit);
  adsIconObject->SetActive(!isFreeForQuest && RefreshCount() < Constants::DailyShopAdsRefreshLimit);
}

void ShopDailyDeals::OnClickRefreshButton() {
  if (IsUnderRefreshMainQuest()) {
    RefreshDailyItemsByQuest();
  } else if (RefreshCount() < Constants::DailyShopAdsRefreshLimit) {
    const Ref<ShopDailyDeals> self = this;
    WatchAdvertisement(Constants::RefreshDailyDealsPlacementKey, AdvertisementEventNames::Of("ad_dailydeal"),
                       [self] {
                         // Passes a price of 0 coins, since the player has paid by watching.
                         if (self) self->Renew(0);
                       });
  } else if (!TryRenewForCoins()) {
    // Too few coins is the only case that skips the tracking event. In the other cases it is sent
    // at once, before the advertisement has ended or the server has answered.
    return;
  }
  AppService::Tracking().Event("act_shop_refresh_daily_market");
}

// Uses a request of its own instead of Renew, so no price is sent and no coins are subtracted. The
// spinner is hidden before the check of self, because it must close even if the section has gone.
void ShopDailyDeals::RefreshDailyItemsByQuest() {
  SetRenewPending(true);
  const auto hideSpinner = ShowSpinner();
  const Ref<ShopDailyDeals> self = this;
  ShopComponent::RenewDailyDealByQuest(
      [self, hideSpinner](bool) {
        hideSpinner();
        if (self) self->SetRenewPending(false);
      },
      [self, hideSpinner](const std::string& reason) {
        hideSpinner();
        if (!self) return;
        self->SetRenewPending(false);
        ShowRenewalError(FailureText(reason));
      });
}

void ShopDailyDeals::OnClickedInfoButton() { AppService::CustomerSupport().OpenDailyDeals(); }

void ShopDailyDeals::Preview() {
  LoadExampleContent();
  PlayerData& player = PlayerData::instance();
  player.player.max_battle_trophy = 1'000;
  player.normalTowers = {{{VizaType::Fire, 4}, 91}, {{VizaType::Soul, 3}, 50}};
  const int now = TimeHelper::NowTimestamp();
  // Active since a moment ago and with a later end, so the item appears as ready to claim.
  player.freeDiamondDeal = {.activeAt = now - 1, .amount = 20, .nextTimestamp = now + 3'000};
  player.dailyDeal = {.refreshCount = 0, .nextRefreshTimestamp = now + 45'080};
  player.dailyDeal->deals = {
      {.id = 0, .type = RewardType::Diamond, .price = PriceType::Free, .amount = 10},
      {.id = 1, .type = RewardType::Viza, .vizaType = VizaType::Fire, .amount = 20, .priceAmount = 400},
      {.id = 2, .type = RewardType::Viza, .vizaType = VizaType::Soul, .amount = 8, .priceAmount = 800},
      {.id = 3,
       .type = RewardType::Chest,
       .rarity = Rarity::Rare,
       .name = "rare",
       .price = PriceType::Diamond,
       .priceAmount = 40},
      {.id = 4,
       .type = RewardType::Viza,
       .vizaType = VizaType::Laser,
       .amount = 2,
       .priceAmount = 2'400,
       .collected = true},
      {.id = 5, .type = RewardType::Viza, .vizaType = VizaType::Joker, .amount = 1, .priceAmount = 35'000}};
  // Called directly to redraw both parts from the values set above.
  OnPlayerDataChanged();
}
// Builds on Preview, so that must run first.
void ShopDailyDeals::PreviewSoldOut() {
  Preview();
  PlayerData& player = PlayerData::instance();
  player.dailyDeal->refreshCount = 4;
  for (CommonReward& deal : player.dailyDeal->deals) deal.collected = deal.id < 4;  // the others are locked
  // Still earlier than the nextTimestamp of now + 3,000 from Preview. If the two were equal,
  // GetFreeDiamondDeal would treat the deal as used up and the item would vanish instead of
  // showing the wait.
  player.freeDiamondDeal->activeAt = TimeHelper::NowTimestamp() + 2'000;
  OnPlayerDataChanged();
}

}  // namespace Viza
