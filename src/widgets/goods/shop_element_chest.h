#pragma once
#include "engine/motion/animator.h"
#include "rules/rewards/chest_types.h"
#include "widgets/goods/shop_element.h"

namespace Viza {

/// Shows a closed chest and how many there are.
class ShopElementChest : public ShopElement {
 public:
  void SetChest(std::string_view chestId, int count, int chestLevel = 1);
  /// The level is only displayed for ChestType::Card.
  void SetChest(ChestType type, int count, int chestLevel = 1);
  /// For a chest with a picture of its own, which includes the lid.
  void SetChestAsCustomImage(std::string_view name, const Sprite& picture, int count);

  /// Plays the animation in which the chest lands.
  void Play();
  void Preview() { SetChest(ChestType::KingsLegacy, 2); }

 private:
  Ref<Image> lidImage, lidAdditionalImage;  // the second one is for legendary chests, which have two lids
  Ref<Label> title;                         // title and animator may be absent
  Ref<Animator> animator;
  COMPONENT(ShopElementChest, ShopElement, lidImage, lidAdditionalImage, title, animator, Preview)
};

}  // namespace Viza
