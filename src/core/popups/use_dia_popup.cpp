/*
 * Shows a price in diamonds with a question, and reports only a "yes" through onYes; the other two
 * buttons just close the popup.
 */
#include "core/popups/use_dia_popup.h"

#include "engine/format.h"
#include "texts/common.h"
#include "texts/shop.h"

namespace Viza {

REGISTER_COMPONENT(UseDiaPopup);

void UseDiaPopup::OnCreated() {
  Popup::OnCreated();
  OnlyButtonClosable = true;
  yesButton->onClick.Add(this, &UseDiaPopup::OnYes);
  noButton->onClick.Add(this, &UseDiaPopup::OnCloseButtonPressed);
  closeButton->onClick.Add(this, &UseDiaPopup::OnCloseButtonPressed);
}

// The amount serves twice: as {0} in the question and as the number in diaAmountText.
void UseDiaPopup::SetPopup(std::string_view contentText, int diaAmount) {
  SetPopup(Texts::useDiaPopupTitleText(), contentText, ToText(diaAmount), {}, diaAmount);
}

void UseDiaPopup::SetPopup(std::string_view title, std::string_view contentText, std::string_view first,
                           std::string_view second, int diaAmount) {
  noText->text = Texts::noText();
  titleText->text = title;
  bodyText->text = Format(contentText, first, second);
  diaAmountText->text = ToText(diaAmount);
}

void UseDiaPopup::Preview() { SetPopup(Texts::changeNickNameUseDia(), 50); }
void UseDiaPopup::PreviewCoins() {
  SetPopup(Texts::shopTitleCoins(), Texts::shopAskBuyCoinsFormat(), "1900", "100000", 1'900);
}

// Raises the event before closing, because CloseByManager removes the handlers.
void UseDiaPopup::OnYes() {
  onYes.Raise();
  Close();
}

// Without this, a later question on the same object would also run the handlers of this one.
void UseDiaPopup::CloseByManager() {
  Popup::CloseByManager();
  onYes.RemoveCodeHandlers();
}

}  // namespace Viza
