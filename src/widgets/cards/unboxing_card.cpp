/*
 * Fills the card for a single received reward. Towers and kings go through Show, which writes the
 * texts and lets the upgrade gauge count up, while currencies bypass it and count up a total in
 * invenText. Each path switches off the gauge and marks of the other, so that a card can change
 * from one kind to the other.
 */
#include "widgets/cards/unboxing_card.h"

#include "engine/format.h"
#include "rules/rewards/reward_type.h"
#include "texts/enum_texts.h"
#include "texts/shop.h"
#include "texts/text_formats.h"
#include "widgets/cards/rarity_back.h"
#include "widgets/cards/received_cards.h"
#include "widgets/cards/viza_gauge.h"
#include "widgets/pictures/ui_pools.h"
#include "widgets/rewards/reward_display.h"

namespace Viza {

REGISTER_COMPONENT(UnboxingCard);

static constexpr GaugeAnimation kGaugeAnimation{.duration = 0.5f, .delay = 0.5f};

void UnboxingCard::SetAsViza(const AddedTower& tower, int unseenCount) {
  vizaMain->sprite = UIPools::GetVizaInventorySprite(tower.towerType);
  Show(Texts::GetVizaInfo(tower.towerType).fullName, ReceivedCardsOf(tower, unseenCount));
  // Show hides this mark, so it has to be set afterwards.
  limitedObject->SetActive(tower.limitedId > 0);
}

void UnboxingCard::SetAsKingTower(const AddedKingTower& king, int unseenCount) {
  vizaMain->sprite = UIPools::GetKingHeroSprite(king.kingTowerType);
  Show(Texts::GetKingTextInfo(king.kingTowerType).fullName, ReceivedCardsOf(king, unseenCount));
}

void UnboxingCard::SetAsCurrency(RewardType type, int amount, int before) {
  vizaMain->sprite = invenIcon->sprite = RewardDisplay::PictureName(type);
  nameText->text = type == RewardType::Coin ? Texts::shopBunchOfCoins() : Texts::shopBunchOfDiamonds();
  rarityText->text = "";
  amountText->text = Format("+{0:N0}", amount);
  rarityBack->SetRarity(Rarity::None);
  HideLegendWing();
  for (SceneObject* other :
       {newObject.Get(), upgradableObject.Get(), limitedObject.Get(), &towerGauge->Object()})
    other->SetActive(false);
  invenGauge->SetActive(true);
  // The tween still calls this after SetAsCurrency has returned, so it needs its own copies of
  // `before` and `amount`. With 1000 before and an amount of 200, a fraction of 0.5 gives 1100.
  const auto show = [=, this](float fraction) {
    invenText->text = Texts::GetCommonInt(before + static_cast<int>(static_cast<float>(amount) * fraction));
  };
  // Writes the old total at once, because the tween starts only after its delay.
  show(0);
  TweenValue(*invenGauge, 0, 1, show, {.seconds = kGaugeAnimation.duration, .delay = kGaugeAnimation.delay});
}

void UnboxingCard::Show(std::string_view name, const ReceivedCards& gained) {
  nameText->text = name;
  RewardDisplay::WriteName(*rarityText, gained.rarity);
  amountText->text = Format("x{0}", gained.receivedAmount);
  rarityBack->SetRarity(gained.rarity);
  gained.rarity == Rarity::Legend ? AppearLegendWing() : HideLegendWing();
  newObject->SetActive(gained.IsNew());
  invenGauge->SetActive(false);
  limitedObject->SetActive(false);
  towerGauge->Object().SetActive(!gained.IsNew());
  // New towers and kings have no gauge. With 30 cards towards the upgrade, 5 of them just
  // received, the gauge counts from 25 to 30.
  if (!gained.IsNew()) {
    GaugeAnimation counting = kGaugeAnimation;
    counting.gained = gained.receivedAmount;
    towerGauge->SetGauge(gained.CountTowardsUpgrade(), gained.nextUpgradeCost, counting);
  }
  // Unlike the gauge, this mark also appears for a new card that already has enough for an
  // upgrade.
  upgradableObject->SetActive(gained.IsUpgradable());
}

}  // namespace Viza
