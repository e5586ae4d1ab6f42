/*
 * Shows the emoticons currently offered to the player in a set of slots and sells them for
 * diamonds. Player data is the single source: a change in it rebinds the slots, and nothing is
 * written back here after a purchase. A click opens a popup, and its confirmation leads to Buy,
 * which checks the offer and the balance before it sends the request. While the section is
 * visible, OnFrame updates the countdown and asks for new offers when their time comes.
 */
#include "lobby/shop/shop_emoticon_deals.h"

#include <algorithm>

#include "core/app_service.h"
#include "core/platform/tracking_manager.h"
#include "core/popups/alert_popup.h"
#include "core/popups/spinner_popup.h"
#include "core/popups/toast_message.h"
#include "core/scenes/spotlight.h"
#include "core/sound/play_sound.h"
#include "player/backend/shop_component.h"
#include "player/player_data.h"
#include "player/player_data_ready.h"
#include "popups/shop/buy_emoticon_popup.h"
#include "popups/shop/shop_purchase.h"
#include "rules/constants/lobby.h"
#include "rules/global_common.h"
#include "rules/rewards/emoticon_types.h"
#include "texts/failures.h"
#include "texts/shop.h"
#include "texts/time_texts.h"
#include "widgets/emoticons/ui_shop_emoticon.h"

namespace Viza {

REGISTER_COMPONENT(ShopEmoticonDeals);

void ShopEmoticonDeals::Init() {
  for (const Ref<UIShopEmoticon>& slot : deals)
    slot->Clicked = [this, slot](UIEmoticon&) { OnShopEmoticonClicked(*slot); };
  playerDataChanged->Add(this, &ShopEmoticonDeals::OnPlayerDataChanged);
  // Called directly too, so that the slots show the present data without waiting for the next
  // change.
  OnPlayerDataChanged();
}

void ShopEmoticonDeals::OnPlayerDataChanged() {
  const auto& offered = PlayerData::instance().emoticon_deal.deals;
  Object().SetActive(!offered.empty());
  // With three slots and two offers, slots 0 and 1 are bound and slot 2 is hidden without being
  // bound. Offers beyond the last slot aren't shown.
  for (std::size_t i = 0; i < deals.size(); ++i) {
    deals[i]->Object().SetActive(i < offered.size());
    if (i < offered.size()) deals[i]->Bind(offered[i]);
  }
}

void ShopEmoticonDeals::SetRequesting(bool requesting) { pendingPanel->SetActive(requesting); }

std::function<void()> ShopEmoticonDeals::ShowPendingPanel() {
  SetRequesting(true);
  // The returned function can run long after this call, when the reply arrives, so it checks its
  // reference before it touches the panel.
  return [self = Ref<ShopEmoticonDeals>(this)] {
    if (self) self->SetRequesting(false);
  };
}

void ShopEmoticonDeals::OnFrame() {
  // The ticker is asked last, so it isn't touched while the section is hidden or the data isn't
  // ready.
  if (!m_isVisible || !isPlayerDataReady || !m_updateTimer.TryTick()) return;
  const int next = PlayerData::instance().emoticon_deal.nextRefreshTimestamp;
  timeLeftLabel->text = TimeHelper::GetRemainingText(next);
  // An active panel means that a request is still running. It is tested first, so that the renewal
  // timer isn't asked and no second request starts meanwhile.
  if (!pendingPanel->IsSelfActive() && m_renewalTimer.TryTick(next))
    ShopComponent::CheckEmoticonDeal(ShowPendingPanel());
}

void ShopEmoticonDeals::OnShopEmoticonClicked(UIShopEmoticon& slot) {
  if (slot.InInventory()) return;
  Spotlight::sceneCommand()->OpenPopup<BuyEmoticonPopup>([&](BuyEmoticonPopup& popup) {
    popup.SetPopup(slot.Type());
    // The type and position are copied now, because the slot may be bound to another emoticon
    // before the player confirms.
    popup.onYes.Add(this,
                    [this, type = slot.Type(), from = slot.Object().WorldPosition()] { Buy(type, from); });
  });
}

void ShopEmoticonDeals::Buy(Emoticon::Types type, Vec2 from) {
  // The offers may have been renewed while the popup was open.
  if (std::ranges::count(PlayerData::instance().emoticon_deal.deals, type) == 0)
    return ShopPurchase::ShowPurchaseError(Texts::alertPopupBuyDailyDealFailedWithRefresh());
  // A balance equal to the price is enough.
  if (PlayerData::instance().Diamonds() < Constants::EmoticonDiamondPrice)
    return ToastMessage::instance()->ShowMessage(Texts::alertPopupFailedWithDiamond());
  const auto hideSpinner = ShowSpinner();
  // Both outcomes must hide the spinner, so each callback holds its own copy of the function.
  ShopComponent::BuyEmoticon(
      type, from,
      [hideSpinner, type] {
        PlaySound("BuyByDiamond");
        AppService::Tracking().Event("act_shop_buy_emoticon", {{"type", std::string(NameOf(type))}});
        hideSpinner();
      },
      [hideSpinner](const std::string& reason) {
        hideSpinner();
        ShopPurchase::ShowRequestError(reason);
      });
}

void ShopEmoticonDeals::OnInfoButtonClicked() {
  const auto explain = [] {
    AlertPopup::Open(Texts::shopPanel_emoticonDeal_title(), Texts::popupEmoticonDealInfoBody());
  };
  if (GlobalCommon::production) return explain();
  // The explanation waits for the reply here, so that the panel is gone before the popup opens.
  ShopComponent::ForceRefreshEmoticonDeal([finish = ShowPendingPanel(), explain] {
    finish();
    explain();
  });
}

void ShopEmoticonDeals::Preview() {
  PlayerData& player = PlayerData::instance();
  // sheep_2 is in both lists, so the example includes an offer that the player already owns.
  player.emoticons = {Emoticon::Types::sheep_2};
  player.emoticon_deal = {
      .deals = {Emoticon::Types::emo_7, Emoticon::Types::meow_coffee, Emoticon::Types::sheep_2}};
  OnPlayerDataChanged();
}

}  // namespace Viza
