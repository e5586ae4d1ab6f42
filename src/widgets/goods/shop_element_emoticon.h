#pragma once
#include "rules/rewards/emoticon_types.h"
#include "widgets/goods/shop_element.h"

namespace Viza {

/// An emoticon in a list of rewards. It has no amount, because a player can only own it once.
class ShopElementEmoticon : public ShopElement {
 public:
  void SetEmoticon(Emoticon::Types type);
  void Preview() { SetEmoticon(Emoticon::Types::meow_coffee); }

 private:
  COMPONENT(ShopElementEmoticon, ShopElement, Preview)
};

}  // namespace Viza
