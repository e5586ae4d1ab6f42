/*
 * Shows one kind of chest and opens it for tickets or for an advertisement. Bind stores the type,
 * and the other methods build a new GachaOffer from it when they need one, so they work with the
 * type bound last. Both ways of paying end in Open, which differs only in the flag it passes on.
 */
#include "lobby/shop/ticket_chest.h"

#include "core/platform/watch_advertisement.h"
#include "core/popups/toast_message.h"
#include "engine/format.h"
#include "popups/shop/shop_purchase.h"
#include "records/lobby_records.h"
#include "rules/color_helper.h"
#include "rules/constants/placements.h"
#include "texts/failures.h"
#include "texts/shop.h"
#include "texts/text_formats.h"
#include "texts/time_texts.h"
#include "widgets/goods/pending_cover.h"

namespace Viza {

REGISTER_COMPONENT(TicketChest);

void TicketChest::Bind(GachaChestType type) {
  m_type = type;
  const bool isPlatinum = type == GachaChestType::Platinum;
  chestImage->sprite = isPlatinum ? "pool/shop_chest_platinum" : "pool/shop_chest_3";
  ticketImage->sprite = isPlatinum ? "currency/platinum_ticket" : "currency/coop_ticket";
  const GachaOffer offer(type);
  titleLabel->text = offer.Name();
  probabilityLabel->text = offer.GetContentsText();
  // The line break goes before each line but the first, so there is none at the end, and no texts
  // give an empty label.
  std::string guarantees;
  for (const std::string& line : offer.GetGuaranteeTexts())
    guarantees += (guarantees.empty() ? "" : "\n") + line;
  guaranteesLabel->text = guarantees;
  BindTicketLabel();
  UpdateAdButtonLabel();
}

void TicketChest::BindTicketLabel() {
  constexpr std::string_view kUnaffordableColour = "#FF4500";
  const GachaOffer offer(m_type);
  // Only the owned amount is coloured. With 3 tickets and a cost of 10, the 3 gets
  // kUnaffordableColour and the 10 stays as it is.
  ticketLabel->text = Format("<color={0}>{1}</color> / {2}",
                             offer.CanAfford(1) ? ColorHelper::ToHexCode(kWhite) : kUnaffordableColour,
                             Texts::GetCommonInt(offer.GetOwnedAmount(1), true), offer.GetSafeCost(1).amount);
}

void TicketChest::OpenGacha() {
  // Ignores further taps while an opening is in progress, so that they don't start a second one.
  if (pendingCover->IsPending()) return;
  if (!GachaOffer(m_type).CanAfford(1))
    return ShopPurchase::ShowPurchaseError(Texts::alertPopupFailedWithTicket());
  Open(false);
}

void TicketChest::Open(bool isAdWatched) const { GachaOffer(m_type).Open(1, isAdWatched, *pendingCover); }

// ---- The daily advertisement

int TicketChest::AdvertisementUnlocksAt() const {
  // An advertisement watched on an earlier day no longer counts, which gives 0. One watched today
  // blocks the next until the daily change. The callers use 0 as the sign for "available".
  const int watchedAt = GachaOffer(m_type).PlayerInfo().adWatchedAt;
  if (TimeHelper::GetDayDiffThan(watchedAt, TimeHelper::NowTimestamp()) > 0) return 0;
  return TimeHelper::ToTimestamp(TimeHelper::NextDailyTime());
}

void TicketChest::OnFrame() {
  // Repeated updates keep the countdown running and remove the cover when a new day begins,
  // without a new Bind.
  if (m_updateTimer.TryTick()) UpdateAdButtonLabel();
}

void TicketChest::UpdateAdButtonLabel() {
  const int unlock = AdvertisementUnlocksAt();
  watchAdsCover->SetActive(unlock != 0);
  if (unlock != 0) adCountdownLabel->text = TimeHelper::GetRemainingTextAlt(unlock);
}

void TicketChest::OnClickAdButton() {
  if (pendingCover->IsPending()) return;
  if (const int unlock = AdvertisementUnlocksAt())
    return ToastMessage::instance()->ShowMessage(
        Format(Texts::toastMessage_adAvailableAtFormat(), TimeHelper::GetRemainingTextAlt(unlock)));
  const std::string_view gacha = m_type == GachaChestType::Platinum ? "ad_gacha_platinum" : "ad_gacha_quorin";
  // The chest may be gone when the advertisement ends, so the callback holds a Ref and tests it
  // before opening.
  WatchAdvertisement(
      Constants::GachaKey, AdvertisementEventNames::Of(std::string(gacha)),
      [self = Ref<TicketChest>(this)] {
        if (self) self->Open(true);
      },
      {}, [] { ToastMessage::instance()->ShowMessageWithSound(Texts::unknownReason()); });
}

}  // namespace Viza
