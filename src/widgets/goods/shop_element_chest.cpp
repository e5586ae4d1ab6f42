/*
 * Composes a closed chest from a body and one or two lids, or shows a single finished picture
 * instead. The overload for an id finds the type and leaves the pictures to the overload for a
 * type. Each path sets the visibility of both lids, so an element can be reused for another chest.
 */
#include "widgets/goods/shop_element_chest.h"

#include "engine/format.h"
#include "rules/rewards/chest_type_helper.h"
#include "texts/enum_texts.h"
#include "texts/modes.h"
#include "widgets/pictures/ui_pools.h"

namespace Viza {

REGISTER_COMPONENT(ShopElementChest);

void ShopElementChest::SetChest(std::string_view chestId, int count, int chestLevel) {
  const ChestType type = ChestTypeHelper::GetChestType(chestId);
  SetChest(type, count, chestLevel);
  // This replaces the title that the other overload has just set, so it must follow that call.
  // Card is left out because its title contains the level, which would be lost.
  if (title && type != ChestType::Card) title->text = Texts::GetShortChestName(chestId);
}

void ShopElementChest::SetChest(ChestType type, int count, int chestLevel) {
  const ChestBoxType box = ChestTypeHelper::GetChestBoxType(type);
  const bool hasTwoLids = ChestTypeHelper::IsLegendaryChestType(type);
  mainImage->sprite = UIPools::GetImageSprite(box, "_main");
  // Needed if the element showed a custom picture before, since that hides the lid.
  lidImage->Object().SetActive(true);
  lidImage->sprite = UIPools::GetImageSprite(box, hasTwoLids ? "_lid_left" : "_lid");
  lidAdditionalImage->Object().SetActive(hasTwoLids);
  if (hasTwoLids) lidAdditionalImage->sprite = UIPools::GetImageSprite(box, "_lid_right");
  SetCount(count);
  if (!title) return;
  // The cast requires that both enums give the same chest the same value.
  std::string name{Texts::GetShortChestName(static_cast<ShortChestType>(type))};
  if (type == ChestType::Card) name += " " + Format(Texts::dungeonLevelShortFormat(), chestLevel);
  title->text = name;
}

void ShopElementChest::SetChestAsCustomImage(std::string_view name, const Sprite& picture, int count) {
  mainImage->sprite = picture;
  lidImage->Object().SetActive(false);
  lidAdditionalImage->Object().SetActive(false);
  SetCount(count);
  if (title) title->text = name;
}

void ShopElementChest::Play() {
  if (animator) animator->Play("Land");
}

}  // namespace Viza
