#pragma once
#include "rules/rewards/emoticon_types.h"
#include "widgets/goods/shop_element.h"

namespace Viza {

/// An emoticon among the things of an offer. One has it or not: there is no amount.
class ShopElementEmoticon : public ShopElement {
 public:
  void SetEmoticon(Emoticon::Types type);
  void Preview() { SetEmoticon(Emoticon::Types::meow_coffee); }

 private:
  COMPONENT(ShopElementEmoticon, ShopElement, Preview)
};

}  // namespace Viza
