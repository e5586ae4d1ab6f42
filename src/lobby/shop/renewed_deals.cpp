/*
 * Runs the countdown, the scheduled check and the early renewal that shop sections with renewed
 * deals share. A subclass supplies the data through m_source, and each step reads the state from
 * there again instead of keeping a copy. OnFrame drives the scheduled path through CheckDeals,
 * while TryRenewForCoins and Renew serve the player's clicks. Both paths set m_isRenewPending
 * through SetRenewPending until an answer comes, which disables the button and holds back further
 * scheduled checks.
 */
#include "lobby/shop/renewed_deals.h"

#include <algorithm>

#include "core/popups/alert_popup.h"
#include "core/popups/spinner_popup.h"
#include "core/popups/toast_message.h"
#include "engine/format.h"
#include "player/backend/failure_text.h"
#include "player/changes/player_cache.h"
#include "player/player_data.h"
#include "rules/title_data.h"
#include "texts/common.h"
#include "texts/failures.h"
#include "texts/shop.h"
#include "texts/time_texts.h"

namespace Viza {

/// The prices of the renewals within one day.
static const std::vector<int>& GetRenewalCosts() {
  return TitleData::instance().garage().misc.coinForRefreshDailyDeal;
}

// Counts as 0 while the deals aren't loaded, and never goes below 0, so RenewalCostAfter can use
// it as an index.
int RenewedDeals::RefreshCount() const {
  return std::max(0, m_source.getRefreshState().value_or(RefreshState()).refreshCount);
}
// The length of the price list is also the daily limit: with three prices, counts 0 to 2 allow a
// renewal and 3 doesn't. An empty list allows none.
bool RenewedDeals::HasRenewalLeft() const { return RefreshCount() < std::ssize(GetRenewalCosts()); }
// The last price applies to all counts beyond the list: with prices 0, 50 and 100, five renewals
// give index min(5, 2) = 2, so 100. The check for an empty list must come first, because size() -
// 1 would wrap around.
int RenewedDeals::DealSource::RenewalCostAfter(int renewals) const {
  return isRenewalFree || GetRenewalCosts().empty()
             ? 0
             : GetRenewalCosts()[std::min(static_cast<std::size_t>(renewals), GetRenewalCosts().size() - 1)];
}
int RenewedDeals::RenewalCost() const { return m_source.RenewalCostAfter(RefreshCount()); }

void RenewedDeals::UpdateRefreshButton() {
  const int cost = RenewalCost();
  renewText->text = Format("{0}<size=30> ({1}/{2})", Texts::shopDailyDealRefreshFormat(), RefreshCount(),
                           GetRenewalCosts().size());
  renewCostText->text = cost == 0 ? Texts::shopDailyDealRefreshFree() : ToText(cost, "N0");
  coinIconObject->SetActive(cost > 0);
  renewButton->interactable = HasRenewalLeft() && !m_isRenewPending;
}

// ---- Regular renewal

void RenewedDeals::OnFrame() {
  if (!m_isVisible || !m_updateTimer.TryTick()) return;
  const auto state = m_source.getRefreshState();
  timeLeftText->text = state ? TimeHelper::GetRemainingText(state->nextRefreshTimestamp)
                             : TimeHelper::GetRemainingText(Ticks{-1});
  if (!state || m_isRenewPending) return;
  const int next = state->nextRefreshTimestamp;
  // Deals with a term not checked before are checked at once. After that, the timer decides when
  // the same term is checked again.
  if (next != m_checkedRefreshTime || m_renewalTimer.TryTick(next)) CheckDeals(next);
}

void RenewedDeals::CheckDeals(int nextRefresh) {
  // Stored before the request, so that a failed check isn't repeated on the next tick merely
  // because the term looks new.
  m_checkedRefreshTime = nextRefresh;
  SetRenewPending(true);
  const auto finish = [self = Ref<RenewedDeals>(this)] {
    if (self) self->SetRenewPending(false);
  };
  m_source.check([finish](bool) { finish(); }, finish);
}

// The flag must be set before UpdateRefreshButton, which reads it.
void RenewedDeals::SetRenewPending(bool pending) {
  m_isRenewPending = pending;
  renewButtonLoading->SetActive(pending);
  renewText->colour.a = renewCostText->colour.a = pending ? 0.5f : 1;
  SetItemsRenewing(pending);
  UpdateRefreshButton();
}

// ---- Early renewal

void RenewedDeals::ShowRenewalError(std::string_view reason) {
  AlertPopup::Open(Texts::alertPopupRefreshDailyDealFailedTitle(), reason);
}

// The result only tells whether the coins sufficed. Whether the renewal succeeds is known later,
// in Renew's callbacks.
bool RenewedDeals::TryRenewForCoins() {
  const int cost = RenewalCost();
  const bool hasEnoughCoins = PlayerData::instance().Coins() >= cost;
  hasEnoughCoins ? Renew(cost) : ShowRenewalError(Texts::alertPopupFailedWithCoin());
  return hasEnoughCoins;
}

void RenewedDeals::Renew(int coins) {
  SetRenewPending(true);
  const Ref<RenewedDeals> self = this;
  m_source.renew(
      {PriceType::Coin, coins},
      [self, source = m_source, from = renewButton->Object().WorldPosition()](bool) {
        // Subtracts the price that the server has taken. The button may have shown another price, because the
        // count of renewals restarts at midnight.
        const int renewals = source.getRefreshState().value_or(RefreshState()).refreshCount;
        // The count is taken to include this renewal already, hence the minus one: a count of 3
        // gives RenewalCostAfter(2), the third price. This runs before the check of self, since
        // the coins are spent even if the section has gone; source and from are copies for that
        // reason.
        PlayerCache::UpdateCoins(-source.RenewalCostAfter(std::max(0, renewals - 1)), from, false, false,
                                 FlyingType::Default);
        if (!self) return;
        self->SetRenewPending(false);
        ToastMessage::instance()->ShowMessage(source.renewedText());
      },
      [self](const std::string& reason) {
        if (!self) return;
        self->SetRenewPending(false);
        ShowRenewalError(FailureText(reason));
      },
      ShowSpinner());
}

}  // namespace Viza
