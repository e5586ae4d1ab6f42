/*
 * Raises onYes before closing, because CloseByManager removes the handlers that were added from
 * code.
 */
#include "popups/shop/buy_emoticon_popup.h"

namespace Viza {

REGISTER_COMPONENT(BuyEmoticonPopup);

void BuyEmoticonPopup::OnCreated() {
  Popup::OnCreated();
  OnlyButtonClosable = true;
}

void BuyEmoticonPopup::OnYes() {
  onYes.Raise();
  Close();
}

void BuyEmoticonPopup::CloseByManager() {
  Popup::CloseByManager();
  onYes.RemoveCodeHandlers();
}

}  // namespace Viza
