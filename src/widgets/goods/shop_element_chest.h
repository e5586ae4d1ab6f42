#pragma once
#include "engine/motion/animator.h"
#include "rules/rewards/chest_types.h"
#include "widgets/goods/shop_element.h"

namespace Viza {

/// A chest among the things of an offer, with its lid on.
class ShopElementChest : public ShopElement {
 public:
  void SetChest(std::string_view chestId, int count, int chestLevel = 1);
  /// Only the chest for tickets has levels.
  void SetChest(ChestType type, int count, int chestLevel = 1);
  /// One with a picture of its own, lid included.
  void SetChestAsCustomImage(std::string_view name, const Sprite& picture, int count);

  /// It lands.
  void Play();
  void Preview() { SetChest(ChestType::KingsLegacy, 2); }

 private:
  Ref<Image> lidImage, lidAdditionalImage;  // a legendary chest has two lids
  Ref<Label> title;                         // these may be absent
  Ref<Animator> animator;
  COMPONENT(ShopElementChest, ShopElement, lidImage, lidAdditionalImage, title, animator, Preview)
};

}  // namespace Viza
