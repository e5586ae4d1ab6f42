#include "popups/modes/review_popup.h"

#include "popups/modes/app_review.h"

namespace Viza {

REGISTER_COMPONENT(ReviewPopup);

void ReviewPopup::OnCreated() {
  Popup::OnCreated();
  OnlyButtonClosable = true;
}

void ReviewPopup::OpenByManager() {
  Popup::OpenByManager();
  skipToggle->SetSilently(false);
}

void ReviewPopup::OnYesButtonClicked() {
  AppReview::instance()->GotoReview([self = Ref<ReviewPopup>(this)] { CloseSafely(self.Get()); });
}

void ReviewPopup::OnNoButtonClicked() {
  if (skipToggle->IsOn()) AppReview::instance()->Skip();
  Close();
}

}  // namespace Viza
