#include "battle/ui/dungeon/dungeon_store_item.h"

#include "core/images/picture_names.h"
#include "engine/format.h"
#include "engine/ui/button.h"
#include "rules/towers/additional_type.h"
#include "rules/towers/viza_type.h"
#include "texts/enum_texts.h"
#include "texts/modes.h"
#include "texts/text_formats.h"
#include "texts/towers.h"

namespace Viza {

REGISTER_COMPONENT(DungeonStoreItem);

static std::string PictureNameOf(const DungeonStoreGoods& goods) {
  switch (goods.type) {
    using enum DungeonStoreGoodsType;
    case SoulEarningRateIncrease:
      return "stat/s_p_gain";
    case SoulAdd:
    case ConsumableSoulX10:
      return "board/sp";
    case CriticalChanceIncrease:
    case CriticalDamageIncrease:
      return "stat/critical_increase_rate";
    case TowerAllCooltimeDecrease:
    case TowerRowCooltimeDecrease:
    case TowerColumnCooltimeDecrease:
      return "stat/attack_speed";
    case TowerTypeDamageIncrease:
    case TowerTypeCooltimeDecrease:
      return goods.targetTowerType == VizaType::None ? "stat/attack_damage"
                                                     : PictureNames::TowerCard(goods.targetTowerType);
    case KingTowerDamageIncrease:
    case KingTowerSkillCooltimeDecrease:
    case KingTowerAttackRangeIncrease:
      return "king/iron";
    default:
      return "stat/attack_damage";
  }
}

/// Returns the name of an upgrade. Many names begin with the towers that the upgrade improves.
static std::string NameOfGoods(const DungeonStoreGoods& goods) {
  const auto of = [](std::string_view whose, std::string_view what) {
    return Format("{0}:\n{1}", whose, what);
  };
  const std::string row = Format(Texts::dungeonStoreRow(), goods.targetN);
  const std::string column = Format(Texts::dungeonStoreColumn(), goods.targetN);
  const std::string_view tower = Texts::GetVizaInfo(goods.targetTowerType).name;
  const std::string_view damage = Texts::vizaInfoDamage(), speed = Texts::vizaInfoAttackSpeed();
  switch (goods.type) {
    using enum DungeonStoreGoodsType;
    case SoulEarningRateIncrease:
      return std::string(Texts::vizaInfoAdditionals[AdditionalType::SPGain]);
    case CriticalChanceIncrease:
      return std::string(Texts::dungeonStoreCriticalChance());
    case CriticalDamageIncrease:
      return std::string(Texts::dungeonStoreCriticalDamage());
    case TowerAllDamageIncrease:
      return of(Texts::dungeonStoreAllTowers(), damage);
    case TowerAllCooltimeDecrease:
      return of(Texts::dungeonStoreAllTowers(), speed);
    case TowerTypeDamageIncrease:
      return of(tower, damage);
    case TowerTypeCooltimeDecrease:
      return of(tower, speed);
    case TowerRowDamageIncrease:
      return of(row, damage);
    case TowerRowCooltimeDecrease:
      return of(row, speed);
    case TowerColumnDamageIncrease:
      return of(column, damage);
    case TowerColumnCooltimeDecrease:
      return of(column, speed);
    case KingTowerDamageIncrease:
      return of(Texts::kingTowerText(), damage);
    case KingTowerSkillCooltimeDecrease:
      return of(Texts::kingTowerText(), Texts::dungeonStoreSkillSpeed());
    case KingTowerAttackRangeIncrease:
      return of(Texts::kingTowerText(), Texts::dungeonStoreRange());
    default:
      return "SP";
  }
}

void DungeonStoreItem::SetItem(const DungeonStoreGoods& newGoods) {
  goods = newGoods;
  iconImage->sprite = PictureNameOf(goods);
  titleLabel->text = NameOfGoods(goods);
  levelLabel->text = ToText(goods.level);
  commonLabel->text = GetEffectText(goods);
  costObject->SetActive(goods.cost > 0);
  costLabel->text = Texts::GetCommonInt(goods.cost);
}

void DungeonStoreItem::UpdateUI(int playerSP) {
  constexpr Colour buyableColor = kWhite, unbuyableColor{1, 0, 0};
  const bool isBuyable = playerSP >= goods.cost;
  costLabel->colour = isBuyable ? buyableColor : unbuyableColor;
  if (auto* button = Object().GetHereOrAbove<Button>()) button->interactable = isBuyable;
}

}  // namespace Viza
