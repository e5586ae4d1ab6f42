#pragma once
#include "engine/draw/label.h"
#include "widgets/emoticons/ui_emoticon.h"

namespace Viza {

/// An emoticon with its price, or with a mark if the player owns it.
class UIShopEmoticon : public UIEmoticon {
 public:
  void Bind(Emoticon::Types newType);
  bool InInventory() const { return m_inInventory; }

 private:
  Ref<Label> priceAmountLabel;
  Ref<SceneObject> priceObject, obtainedGO;
  bool m_inInventory = false;
  COMPONENT(UIShopEmoticon, UIEmoticon, priceAmountLabel, priceObject, obtainedGO)
};

}  // namespace Viza
