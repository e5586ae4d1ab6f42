#pragma once
#include "core/popups/popup.h"
#include "engine/draw/label.h"
#include "engine/ui/button.h"

namespace Viza {

/// Asks the player before diamonds are spent.
class UseDiaPopup : public Popup {
 public:
  Event<> onYes;

  /// `contentText` contains {0} for the amount.
  void SetPopup(std::string_view contentText, int diaAmount);
  /// `contentText` contains {0} and {1} for the texts `first` and `second`.
  void SetPopup(std::string_view title, std::string_view contentText, std::string_view first,
                std::string_view second, int diaAmount);

  void OnCreated() override;
  void CloseByManager() override;
  void Preview();
  void PreviewCoins();
  void OnYes();
  void OnCloseButtonPressed() { Close(); }

 private:
  Ref<Label> titleText, bodyText, noText, diaAmountText;
  Ref<Button> yesButton, noButton, closeButton;
  COMPONENT(UseDiaPopup, Popup, titleText, bodyText, noText, diaAmountText, yesButton, noButton, closeButton,
            Preview, PreviewCoins)
};

}  // namespace Viza
