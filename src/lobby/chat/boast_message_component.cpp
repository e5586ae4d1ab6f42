/*
 * Fills a chat row for one of two kinds of boast, a legendary tower or the season pass. Showing a
 * pass message also changes the shared clan data, which marks the sender as a pass owner.
 */
#include "lobby/chat/boast_message_component.h"

#include "player/backend/clan_component.h"
#include "texts/clans.h"
#include "texts/rarity_texts.h"
#include "widgets/cards/simple_viza.h"

namespace Viza {

REGISTER_COMPONENT(BoastMessageComponent);

void BoastMessageComponent::OnCreated() {
  m_bannerBinder = std::make_unique<CloudSpriteBinder>(this, seasonBannerImage.Get());
}

/// Marks the member as an owner of the season pass, so that their messages show it.
static void MarkAsPassOwner(const std::string& member) {
  // Without a clan, or if the sender is not among its members, nothing is marked.
  const SharedClan& clan = ClanComponent::Data;
  if (ClanMember* sender = clan ? clan->Members.Find(member) : nullptr) sender->PassQuori = true;
}

void BoastMessageComponent::Show(const ClanMessage& message) {
  // The cast is unchecked and relies on ChatMessageView choosing this component only for messages
  // of type Boast.
  const auto& boast = static_cast<const BoastMessage&>(message);
  const bool isTower = boast.boastType == BoastMessageTypes::UnlockedLegend;
  senderLabel->text = boast.nickname;
  descText->text =
      isTower ? Texts::clanChatMessage_UnlockedLegend() : Texts::clanChatMessage_PurchasedPassQuorin();
  // Both parts are set each time, because the row reuses this component and it may still show the
  // other kind.
  normalTower->Object().SetActive(isTower);
  passQuorin->SetActive(!isTower);
  seasonBannerImage->Object().SetActive(!isTower && !boast.seasonBanner.empty());
  if (!isTower) {
    MarkAsPassOwner(boast.sender);
    return m_bannerBinder->Bind(boast.seasonBanner);
  }
  normalTower->SetViza(boast.tower.type, 1);
  normalTower->SetLevelActive(true, Texts::GetRarity(Rarity::Legend));
  normalTower->SetLimited(boast.tower.limited);
}

}  // namespace Viza
