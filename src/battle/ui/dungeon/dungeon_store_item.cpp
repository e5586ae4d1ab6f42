#include "battle/ui/dungeon/dungeon_store_item.h"

#include "core/images/picture_names.h"
#include "engine/format.h"
#include "texts/texts.h"

namespace Viza {

REGISTER_COMPONENT(DungeonStoreItem);

static std::string PictureOf(const DungeonStoreGoods& goods) {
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

void DungeonStoreItem::SetItem(const DungeonStoreGoods& newGoods) {
  goods = newGoods;
  iconImage->sprite = PictureOf(goods);
  titleLabel->text =
      Texts::SplitCamelCase(NameOf(goods.type)) + (goods.targetN > 0 ? " " + ToText(goods.targetN) : "");
  levelLabel->text = Format(Texts::dungeonLevelShortFormat(), goods.level);
  commonLabel->text = GetEffectText(goods);
}

}  // namespace Viza
