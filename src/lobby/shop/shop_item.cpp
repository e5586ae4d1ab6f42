// The appearance of the shop's items. Their purchases are in shop_item_purchases.cpp.
#include "lobby/shop/shop_item.h"

#include <algorithm>

#include "core/components/language_layout.h"
#include "core/images/picture_colours.h"
#include "player/player_data.h"
#include "rules/ranks/trophy_rule.h"
#include "rules/rewards/chest_type_helper.h"
#include "rules/rewards/reward_type.h"
#include "rules/rewards/reward_type_helper.h"
#include "rules/towers/rarity_rule.h"
#include "rules/towers/viza_type.h"
#include "texts/enum_texts.h"
#include "texts/rarity_texts.h"
#include "texts/shop.h"
#include "texts/text_formats.h"
#include "widgets/cards/rarity_back.h"
#include "widgets/cards/viza_gauge.h"
#include "widgets/goods/pending_cover.h"
#include "widgets/pictures/ui_pools.h"
#include "widgets/rewards/reward_display.h"

namespace Viza {

REGISTER_COMPONENT(ShopItem);

// Each item gets its own copy of the whole list, so the list must be complete before this call.
// The list includes the item itself, so its own purchase counts as well.
void ShopItem::LinkPurchases(const std::vector<Ref<ShopItem>>& items) {
  for (const Ref<ShopItem>& item : items)
    item->IsOthersPending = [items] {
      return std::ranges::any_of(items, [](const Ref<ShopItem>& other) { return other->Pending(); });
    };
}

void ShopItem::SetDailyDeal(const CommonReward& deal) {
  // A filled `reward` is what marks the item as a daily deal: OnClick chooses its path by it, and
  // IsDailyDeal is false without it.
  reward = deal;
  id = deal.id;
  if (RewardTypeHelper::IsCurrencyType(deal.type)) {
    SetItemAsCurrency(deal);
  } else if (deal.type == RewardType::Viza || deal.type == RewardType::Tower) {
    SetItemAsViza(deal.vizaType, deal.amount);
  } else if (deal.type == RewardType::Chest) {
    SetItemAsChest(deal.name, deal.rarity);
  }
  SetPrice(deal.price, deal.priceAmount);
  SetCollected(deal.collected);
}

void ShopItem::SetQuoriChest(const QuoriChest& offer) {
  // Clearing this sends later clicks down the path for permanent chests, where `id` is used as an
  // index into the player's quoriChests.
  reward.reset();
  id = offer.id;
  SetItemAsChest(offer.name, offer.rarity);
  SetPrice(offer.price, offer.priceAmount);
  // Also removes a mark that an earlier daily deal may have left on this item.
  SetCollected(false);
}

// Activates exactly one of the three groups. Anything that is neither a tower nor a chest is shown
// as a currency.
void ShopItem::ShowGoods(RewardType type) {
  const bool isViza = type == RewardType::Viza, isChest = type == RewardType::Chest;
  mainViza->SetActive(isViza);
  mainChest->SetActive(isChest);
  mainCurrency->SetActive(!isViza && !isChest);
  // In Korean, the names of towers have a wider character spacing than other titles.
  title->Object().Get<LanguageLayout>()->SetEnabled(isViza);
  rarityTitle->Object().SetActive(isViza || isChest);
}

/// Returns the picture of a reward: a heap for coins and diamonds, and the usual picture for others.
static Sprite PictureOf(RewardType type) {
  if (type == RewardType::Coin) return UIPools::GetImageSprite("shop_coin_1");
  if (type == RewardType::Diamond) return UIPools::GetImageSprite("shop_diamond_2");
  return RewardDisplay::PictureName(type);
}

static std::string NameOfGoods(RewardType type) {
  if (type == RewardType::Coin) return std::string(Texts::shopBunchOfCoins());
  if (type == RewardType::Diamond) return std::string(Texts::shopBunchOfDiamonds());
  return RewardDisplay::Name(type);
}

void ShopItem::SetItemAsCurrency(const CommonReward& deal) {
  // Forgetting the tower matters for the gauge: a tower shown after this starts with a gain of 0.
  vizaType = VizaType::None;
  ShowGoods(deal.type);
  rarityBack->SetRarity(Rarity::None);
  title->text = NameOfGoods(deal.type);
  mainCurrencyImage->sprite = PictureOf(deal.type);
  mainCurrencyAmount->text = Texts::GetCommonInt(deal.amount, true);
}

void ShopItem::SetItemAsViza(VizaType type, int amount) {
  const auto owned = PlayerData::instance().GetViza(type);
  const Rarity rarity = RarityRule::GetRarity(type);
  const int count = owned ? owned->Count : 0;
  // Must be computed before the two fields below are overwritten. If the item showed this tower
  // with 12 cards and the player now has 17, the gain is 5. If it showed another tower or other
  // goods, the old count says nothing about this one, so the gain is 0.
  const int gained = type == vizaType ? count - vizaCount : 0;  // the gauge counts up by this number
  vizaType = type;
  vizaCount = count;

  ShowGoods(RewardType::Viza);
  title->text = Texts::GetVizaInfo(type).name;
  rarityTitle->text = Texts::GetRarity(rarity);
  rarityTitle->colour = ColourOf(rarity);
  rarityBack->SetRarity(rarity);
  mainVizaImage->sprite = UIPools::GetVizaInventorySprite(type);
  mainVizaAmount->text = "x" + Texts::GetCommonInt(amount, true);
  // The mark for a new tower and the gauge exclude each other: a tower that the player lacks has
  // no level or count to show.
  mainVizaNewObject->SetActive(!owned);
  mainVizaGauge->Object().SetActive(owned.has_value());
  if (owned) mainVizaGauge->SetGauge(rarity, owned->ClassLevel, count, {.gained = gained});
  mainVizaGauge->SetAnimationEnabled(false);
}

void ShopItem::SetItemAsChest(std::string_view name, Rarity rarity) {
  vizaType = VizaType::None;
  ShowGoods(RewardType::Chest);
  title->text = Texts::GetChestName(name);
  rarityTitle->text = Texts::GetRarity(rarity);
  rarityTitle->colour = ColourOf(rarity);
  rarityBack->SetRarity(rarity);
  mainChestImage->sprite = UIPools::GetImageSprite(ChestTypeHelper::GetChestBoxType(name));
}

void ShopItem::SetPrice(PriceType type, int amount) {
  // An amount of 0 or less makes the item free whatever its type: Diamond with 0 becomes Free with
  // 0, while Coin with 500 stays as it is. The purchase code relies on this, since it tests for
  // PriceType::Free and not for the amount.
  priceType = amount > 0 ? type : PriceType::Free;
  priceAmount = std::max(0, amount);
  priceCoin->SetActive(priceType == PriceType::Coin);
  priceDiamond->SetActive(priceType == PriceType::Diamond);
  priceFree->SetActive(priceType == PriceType::Free);
  // Both labels get the text, but at most one of them is visible, because their parents were
  // switched by type above.
  priceCoinAmount->text = priceDiamondAmount->text = Texts::GetCommonInt(priceAmount, true);
}

void ShopItem::SetLocked(int newTierLimit, int playerTier) {
  tierLimit = newTierLimit;
  // Reaching the limit is enough: with a limit of 5, tier 4 is locked and tier 5 is not.
  isLocked = playerTier < tierLimit;
  lockedObject->SetActive(isLocked);
  // SetItemAsViza switches this mark on again for a tower that isn't owned, so SetLocked has to be
  // called after SetDailyDeal.
  if (isLocked) mainVizaNewObject->SetActive(false);  // `lockedObject` would cover only a part of it
  const int trophies = TrophyRule::GetBaseTrophy(tierLimit);
  lockedText->text = Format(Texts::shopDailyDealUnlockAtTrophy(), Texts::GetCommonInt(trophies));
  lockedTrophyText->text = Texts::GetCommonInt(trophies, true);
  // SetCollected computes the same condition from both flags, so the price comes out right
  // whichever of the two methods runs last.
  priceBase->SetActive(!isLocked && !isCollected);
}

void ShopItem::SetCollected(bool collected) {
  isCollected = collected;
  collectedBase->SetActive(collected);
  priceBase->SetActive(!isLocked && !isCollected);
}

void ShopItem::SetRenewing(bool renewing) { renewingCover->SetPending(renewing); }
// Tells only about a purchase. A renewal uses the other cover, which OnClick tests separately.
bool ShopItem::Pending() const { return pendingCover->IsPending(); }

}  // namespace Viza
