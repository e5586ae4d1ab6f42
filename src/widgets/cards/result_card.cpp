/*
 * Fills a result card for a tower, king or currency: each setter picks a picture and a
 * ReceivedCards, and Show turns them into texts, frame and labels.
 */
#include "widgets/cards/result_card.h"

#include "engine/format.h"
#include "rules/towers/viza_type.h"
#include "widgets/cards/rarity_back.h"
#include "widgets/cards/received_cards.h"
#include "widgets/pictures/ui_pools.h"
#include "widgets/rewards/reward_display.h"

namespace Viza {

REGISTER_COMPONENT(ResultCard);

void ResultCard::SetAsViza(const AddedTower& tower) {
  Show(UIPools::GetVizaInventorySprite(tower.towerType), ReceivedCardsOf(tower));
  // Must follow Show, which hides this mark for every kind of reward.
  limitedObject->SetActive(tower.limitedId > 0);
}

void ResultCard::SetAsKing(const AddedKingTower& king) {
  Show(UIPools::GetKingSprite(king.kingTowerType), ReceivedCardsOf(king));
}

void ResultCard::SetAsCurrency(RewardType type, int amount) {
  // The total and the costs stay 0, so an amount above 0 is neither new nor upgradable, and both
  // labels are hidden.
  Show(RewardDisplay::PictureName(type), {.rarity = Rarity::None, .receivedAmount = amount});
}

void ResultCard::Show(const Sprite& picture, const ReceivedCards& gained) {
  vizaMain->sprite = picture;
  amountText->text = Format(gained.rarity == Rarity::None ? "+{0:N0}" : "x{0}", gained.receivedAmount);
  rarityBack->SetRarity(gained.rarity);
  limitedObject->SetActive(false);
  newLabel->SetActive(gained.IsNew());
  // A new card gets only the other label, even if it already has enough for an upgrade.
  upgradableLabel->SetActive(!gained.IsNew() && gained.IsUpgradable());
}

void ResultCard::Preview() { SetAsViza({.towerType = VizaType::SolarWind, .amount = 3, .limitedId = 1}); }

}  // namespace Viza
