#include "lobby/shop/shop_daily_deals.h"

#include <algorithm>
#include <array>

#include "core/app_service.h"
#include "core/badges/ui_notification_manager.h"
#include "core/content/example_content.h"
#include "core/kits/customer_support_manager.h"
#include "core/kits/tracking_manager.h"
#include "core/kits/watch_advertisement.h"
#include "core/popups/alert_popup.h"
#include "core/popups/spinner_popup.h"
#include "core/popups/toast_message.h"
#include "engine/format.h"
#include "lobby/shop/shop_ad_item.h"
#include "lobby/shop/shop_item.h"
#include "player/backend/shop_component.h"
#include "player/changes/player_cache.h"
#include "player/player_data.h"
#include "player/player_data_ready.h"
#include "player/player_progress.h"
#include "rules/quests/quest_bundle.h"
#include "rules/ranks/trophy_rule.h"
#include "rules/rewards/reward_type_helper.h"
#include "texts/texts.h"
#include "texts/time_texts.h"

namespace Viza {

REGISTER_COMPONENT(ShopDailyDeals);

/// Coins for each renewal of a day. The first one is for an advertisement.
static constexpr std::array DailyDealRefreshCosts{0, 1'000, 5'000, 10'000};
static constexpr int kMostRenewals = std::size(DailyDealRefreshCosts);
/// From which trophy tier on each deal is sold.
static constexpr std::array TierLimits{1, 1, 1, 3, 6, 9};

static int RefreshCount() {
  const auto& deal = PlayerData::instance().dailyDeal;
  return deal ? std::max(0, deal->refreshCount) : 0;
}
static int DailyDealRefreshCost() {
  return DailyDealRefreshCosts[static_cast<std::size_t>(std::min(RefreshCount(), kMostRenewals - 1))];
}

/// The quest that teaches to renew pays for it.
static bool IsUnderRefreshMainQuest() {
  const MainQuest* quest = QuestHelper::GetCurrentMainQuest();
  return quest && quest->type == QuestType::RefreshDailyDeal &&
         QuestHelper::IsCurrentMainQuestAtStartingPoint();
}

void ShopDailyDeals::Init() {
  for (const Ref<ShopItem>& item : items)
    item->IsOthersPending = [this] {
      return std::ranges::any_of(items, [](const Ref<ShopItem>& other) { return other->Pending(); });
    };
  PlayerData& player = PlayerData::instance();
  player.DailyDealChanged.Add(this, &ShopDailyDeals::OnDailyDealChanged);
  player.FreeDiamondDealChanged.Add(this, &ShopDailyDeals::OnFreeDiamondDealChanged);
  playerDataChanged->Add(this, &ShopDailyDeals::OnPlayerDataChanged);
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
    const auto place = static_cast<std::size_t>(deal.id);
    if (place >= std::min(items.size(), TierLimits.size())) continue;
    items[place]->SetDailyDeal(deal);
    items[place]->SetLocked(TierLimits[place], tier);
  }
  if (!player.dailyDeal->deals.empty())
    AppService::UINotification().Publish(NotificationType::ShopDailyFreeItem, 0,
                                         !player.dailyDeal->deals.front().collected);
}

void ShopDailyDeals::OnFreeDiamondDealChanged() { shopAdItem->SetItem(); }

// ---- The deals' time

void ShopDailyDeals::OnFrame() {
  if (!m_isVisible || !m_second.HasBegun()) return;
  const auto& deal = PlayerData::instance().dailyDeal;
  if (!isPlayerDataReady || !deal) {
    timeLeftText->text = TimeHelper::GetRemainingText(Ticks{-1});
    return;
  }
  shopAdItem->BindDynamic();
  const int next = deal->nextRefreshTimestamp;
  timeLeftText->text = TimeHelper::GetRemainingText(next);
  if (!m_isRenewPending && (next <= TimeHelper::NowTimestamp() || next != m_checkedRefreshTime)) CheckDeals();
}

void ShopDailyDeals::CheckDeals() {
  SetRenewPending(true);
  const auto finish = [self = Ref<ShopDailyDeals>(this)] {
    if (!self) return;
    self->m_checkedRefreshTime = PlayerData::instance().dailyDeal->nextRefreshTimestamp;
    self->SetRenewPending(false);
  };
  ShopComponent::CheckDailyDeal([finish](bool) { finish(); }, finish);
}

void ShopDailyDeals::SetRenewPending(bool pending) {
  m_isRenewPending = pending;
  renewButtonLoading->SetActive(pending);
  renewText->colour.a = renewCostText->colour.a = pending ? 0.5f : 1;
  for (const Ref<ShopItem>& item : items) item->SetRenewing(pending);
  UpdateRefreshButton();
}

// ---- Others at once

void ShopDailyDeals::UpdateRefreshButton() {
  const int count = RefreshCount(), cost = DailyDealRefreshCost();
  const bool isAllowed = count < kMostRenewals, isForQuest = IsUnderRefreshMainQuest();
  renewText->text =
      Format("{0}<size=30> ({1}/{2})", Texts::shopDailyDealRefreshFormat(), count, kMostRenewals);
  renewCostText->text = cost == 0 || isForQuest ? Texts::shopDailyDealRefreshFree() : ToText(cost, "N0");
  renewButton->interactable = isAllowed && !m_isRenewPending;
  renewButtonNormal->SetActive(isAllowed);
  renewButtonDisabled->SetActive(!isAllowed);
  coinIconObject->SetActive(!isForQuest && count > 0);
  adsIconObject->SetActive(!isForQuest && count < 1);
}

static void RefuseRenewal(std::string_view reason) {
  AlertPopup::Open(Texts::alertPopupRefreshDailyDealFailedTitle(), reason);
}

void ShopDailyDeals::OnClickRefreshButton() {
  if (IsUnderRefreshMainQuest()) {
    RefreshDailyItemsByQuest();
  } else if (RefreshCount() < 1) {
    const Ref<ShopDailyDeals> self = this;
    WatchAdvertisement("RefreshDailyDeals", AdvertisementEvents::Of("ad_dailydeal"), [self] {
      if (self) self->RefreshDailyItems();
    });
  } else {
    if (PlayerData::instance().Coins() < DailyDealRefreshCost())
      return RefuseRenewal(Texts::alertPopupFailedWithCoin());
    RefreshDailyItems();
  }
  AppService::Tracking().Event("act_shop_refresh_daily_market");
}

void ShopDailyDeals::RefreshDailyItems() {
  SetRenewPending(true);
  const Ref<ShopDailyDeals> self = this;
  const int cost = DailyDealRefreshCost();
  ShopComponent::RenewDailyDeal(
      [self, cost, from = renewButton->Object().WorldPosition()](bool) {
        PlayerCache::UpdateCoins(-cost, from, false, false, FlyingType::Default);
        if (!self) return;
        self->SetRenewPending(false);
        ToastMessage::instance()->ShowMessage(Texts::dailyMarketRefreshed());
      },
      [self] {
        if (!self) return;
        self->SetRenewPending(false);
        RefuseRenewal(Texts::alertPopupFailedWithUnknown());
      },
      ShowSpinner());
}

void ShopDailyDeals::RefreshDailyItemsByQuest() {
  SetRenewPending(true);
  const Ref<ShopDailyDeals> self = this;
  ShopComponent::RenewDailyDealByQuest(
      [self](bool) {
        if (self) self->SetRenewPending(false);
      },
      [self] {
        if (!self) return;
        self->SetRenewPending(false);
        RefuseRenewal(Texts::alertPopupFailedWithUnknown());
      });
}

void ShopDailyDeals::OnClickedInfoButton() { AppService::CustomerSupport().OpenDailyDeals(); }

void ShopDailyDeals::Preview() {
  LoadExampleContent();
  PlayerData& player = PlayerData::instance();
  player.player.max_battle_trophy = 1'000;
  player.normalTowers = {{{VizaType::Fire, 4}, 91}, {{VizaType::Soul, 3}, 50}};
  const int now = TimeHelper::NowTimestamp();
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
  OnPlayerDataChanged();
}

}  // namespace Viza
