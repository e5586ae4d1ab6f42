#include "widgets/cards/unboxing_card.h"

#include "engine/format.h"
#include "player/player_data.h"
#include "rules/color_helper.h"
#include "rules/towers/king_tower_rule.h"
#include "rules/towers/rarity_rule.h"
#include "texts/texts.h"
#include "widgets/cards/rarity_back.h"
#include "widgets/cards/viza_gauge.h"
#include "widgets/pictures/ui_pools.h"

namespace Viza {

REGISTER_COMPONENT(UnboxingCard);

void UnboxingCard::SetAsViza(const AddedTower& tower) {
  const InventoryViza owned = PlayerData::instance().GetTower(tower.towerType);
  const Rarity rarity = RarityRule::GetRarity(tower.towerType);
  vizaMain->sprite = UIPools::GetVizaInventorySprite(tower.towerType);
  Show(Texts::GetVizaInfo(tower.towerType).fullName, rarity,
       {.amount = tower.amount,
        .count = std::max(owned.Count, tower.amount),
        .spent = RarityRule::GetSpentCostViza(rarity, owned.ClassLevel),
        .nextCost = RarityRule::GetNextCostViza(rarity, owned.ClassLevel)});
}

void UnboxingCard::SetAsKingTower(const AddedKingTower& king) {
  const auto owned =
      PlayerData::instance().GetKing(king.kingTowerType).value_or(InventoryKingTower{{{}, 1}, 0});
  const Rarity rarity = KingTowerRule::GetRarity(king.kingTowerType);
  vizaMain->sprite = UIPools::GetKingHeroSprite(king.kingTowerType);
  Show(Texts::GetKingTextInfo(king.kingTowerType).fullName, rarity,
       {.amount = king.amount,
        .count = std::max(owned.Count, king.amount),
        .spent = KingTowerRule::GetSpentCostTowerFraction(rarity, owned.ClassLevel),
        .nextCost = KingTowerRule::GetNextCostTowerFraction(rarity, owned.ClassLevel)});
}

void UnboxingCard::Show(std::string_view name, Rarity rarity, const Owned& owned) {
  const bool isNew = owned.amount == owned.count;
  const int towards = owned.count - owned.spent;
  nameText->text = name;
  rarityText->text = Texts::GetRarity(rarity);
  rarityText->colour = ColorHelper::FromColorCode(ColorHelper::GetRarityColorHexAlt(rarity));
  amountText->text = Format("× {0:N0}", owned.amount);
  rarityBack->SetRarity(rarity);
  newObject->SetActive(isNew);
  towerGauge->Object().SetActive(!isNew);
  if (!isNew)
    towerGauge->SetGauge(towards, owned.nextCost, {.gained = owned.amount, .duration = 0.5f, .delay = 0.5f});
  upgradableObject->SetActive(!isNew && owned.nextCost > 0 && towards >= owned.nextCost);
}

}  // namespace Viza
