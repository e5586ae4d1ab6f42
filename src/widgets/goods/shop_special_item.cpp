/*
 * Fills a shop tile from a PackageOffer and keeps the offer for the countdown and for the handler
 * of taps. SetItem sets the pictures, texts and ribbons, then the price and the contents;
 * SetItemAsHeader runs it first and then hides what a header doesn't need. OnFrame renews the
 * remaining time at the ticker's pace. OnCreated has to run before an offer with a banner is set,
 * because it creates the object that loads banners.
 */
#include "widgets/goods/shop_special_item.h"

#include "core/content/example_content.h"
#include "core/images/picture_names.h"
#include "engine/format.h"
#include "engine/templates.h"
#include "records/deals.h"
#include "rules/rewards/reward_type.h"
#include "rules/rewards/reward_type_helper.h"
#include "texts/shop.h"
#include "texts/time_texts.h"
#include "widgets/goods/pending_cover.h"
#include "widgets/goods/shop_element_chest.h"
#include "widgets/goods/shop_element_ticket.h"
#include "widgets/goods/shop_element_tower.h"

namespace Viza {

REGISTER_COMPONENT(ShopSpecialItem);

void ShopSpecialItem::OnCreated() {
  m_bannerBinder = std::make_unique<CloudSpriteBinder>(this, banner.Get());
}

void ShopSpecialItem::SetItem(PackageOffer offer) {
  // This comes first because the rest of the method, ShowPrice and ShowContents read m_offer; the
  // parameter is no longer usable after the move.
  m_offer = std::move(offer);
  Object().Get<Image>()->sprite = m_offer.background;
  remoteBanner->SetActive(!m_offer.banner.empty());
  if (!m_offer.banner.empty()) m_bannerBinder->Bind(m_offer.banner);
  passQuoriRibbon->SetActive(m_offer.title.empty());
  title->Object().SetActive(!m_offer.title.empty());
  title->text = m_offer.title;
  limitedBase->SetActive(m_offer.isOneTimeOffer);
  valuableRibbon->SetActive(m_offer.valuable > 0);
  valuableLabel->text = Format(Texts::shopValuableFormat(), m_offer.valuable);
  ShowPrice();
  ShowContents();
  // The ticker is reset and OnFrame called directly, so that the new offer's time appears at once
  // and not only at the next tick.
  m_countdownTimer.Reset();
  OnFrame();
}

void ShopSpecialItem::SetItemAsHeader(PackageOffer offer, bool hasTitle) {
  // SetItem must run before the changes below, because it sets the background and the visibility
  // of the title and the extra deal itself and would undo them.
  SetItem(std::move(offer));
  // For example, "shop/offer_tier" becomes "shop/offer_tier_high", so each background used in a
  // header needs such a second picture.
  Object().Get<Image>()->sprite = m_offer.background + "_high";
  title->Object().SetActive(hasTitle);
  contents->SetActive(false);
  extraDeal->Object().SetActive(false);
  priceBase->SetActive(false);
}

void ShopSpecialItem::ShowPrice() {
  // The picture is only a matter of looks: OnClick accepts taps on both kinds of offer.
  priceBase->Get<Image>()->sprite = m_offer.IsForRealMoney() ? "button/disabled" : "button/green";
  price->text = m_offer.Price();
  currencyIcon->Object().SetActive(!m_offer.IsForRealMoney());
  if (!m_offer.IsForRealMoney()) currencyIcon->sprite = PictureNames::InFolder("currency", m_offer.priceType);
}

void ShopSpecialItem::ShowContents() {
  // The loop runs over a copy of the list, so that destroying a child can't disturb the iteration.
  for (SceneObject* thing : std::vector(contents->Children())) {
    // Hiding the old thing first keeps it from appearing beside the new ones, even if it is
    // destroyed only later.
    thing->SetActive(false);
    Destroy(thing);
  }
  const bool isExtraDeal = m_offer.type == ShopSpecialItemType::ExtraDeal;
  extraDeal->Object().SetActive(isExtraDeal);
  // front() requires at least one reward, which OfferOf supplies for an extra deal. The return
  // leaves `contents` empty, so the chest isn't displayed twice.
  if (isExtraDeal) return extraDeal->SetChest(m_offer.rewards.front().chestId, 1);
  for (const MailReward& reward : m_offer.rewards) {
    if (reward.type == RewardType::Chest) {
      Instantiate("goods/ChestThing", contents.Get())
          .Get<ShopElementChest>()
          ->SetChest(reward.chestId, reward.amount);
    } else if (reward.type == RewardType::Tower) {
      Instantiate("goods/Tower", contents.Get())
          .Get<ShopElementTower>()
          ->SetTower(reward.towerType, reward.amount, reward.limitedId);
    } else if (RewardTypeHelper::IsTicketType(reward.type)) {
      Instantiate("goods/Ticket", contents.Get())
          .Get<ShopElementTicket>()
          ->SetTicket(reward.type, reward.amount);
    } else {
      // Coins, diamonds and other types without a template of their own are shown as a picture
      // with an amount.
      Instantiate("goods/Amount", contents.Get()).Get<ShopElement>()->SetReward(reward.type, reward.amount);
    }
  }
}

void ShopSpecialItem::OnFrame() {
  if (m_countdownTimer.TryTick()) expired->text = Texts::GetExpiredText(m_offer.expiredAt);
}

void ShopSpecialItem::OnClick() {
  // The cover also counts as pending while it fades out, so taps are ignored until the offer is
  // fully visible again.
  if (onClicked && !cover->IsPending()) onClicked(*this);
}

void ShopSpecialItem::Preview() {
  LoadExampleContent();
  // This creates 20,000 coins, 500 diamonds, two gold chests and one diamond chest, in this order,
  // since the chests are reversed. About 38 hours remain.
  SetItem(OfferOf(TierPackageDeal{.tier = 5,
                                  .valuable = 6,
                                  .productId = "dm.limited.pack5900",
                                  .chestItems = {{.id = "diamond", .amount = 1}, {.id = "gold", .amount = 2}},
                                  .coin = 20'000,
                                  .diamond = 500,
                                  .expiredAt = TimeHelper::NowTimestamp() + 137'000}));
}

}  // namespace Viza
