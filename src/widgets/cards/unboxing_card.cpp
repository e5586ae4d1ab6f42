#include "widgets/cards/unboxing_card.h"

#include "engine/format.h"
#include "rules/color_helper.h"
#include "texts/texts.h"
#include "widgets/cards/gained_cards.h"
#include "widgets/cards/rarity_back.h"
#include "widgets/cards/viza_gauge.h"
#include "widgets/pictures/ui_pools.h"

namespace Viza {

REGISTER_COMPONENT(UnboxingCard);

void UnboxingCard::SetAsViza(const AddedTower& tower) {
  vizaMain->sprite = UIPools::GetVizaInventorySprite(tower.towerType);
  Show(Texts::GetVizaInfo(tower.towerType).fullName, GainOf(tower));
}

void UnboxingCard::SetAsKingTower(const AddedKingTower& king) {
  vizaMain->sprite = UIPools::GetKingHeroSprite(king.kingTowerType);
  Show(Texts::GetKingTextInfo(king.kingTowerType).fullName, GainOf(king));
}

void UnboxingCard::Show(std::string_view name, const GainedCards& gained) {
  nameText->text = name;
  rarityText->text = Texts::GetRarity(gained.rarity);
  rarityText->colour = ColorHelper::FromColorCode(ColorHelper::GetRarityColorHexAlt(gained.rarity));
  amountText->text = Format("× {0:N0}", gained.amount);
  rarityBack->SetRarity(gained.rarity);
  newObject->SetActive(gained.IsNew());
  towerGauge->Object().SetActive(!gained.IsNew());
  if (!gained.IsNew())
    towerGauge->SetGauge(gained.Towards(), gained.nextCost,
                         {.gained = gained.amount, .duration = 0.5f, .delay = 0.5f});
  upgradableObject->SetActive(gained.IsUpgradable());
}

}  // namespace Viza
