#pragma once
#include "core/popups/popup.h"
#include "engine/draw/label.h"
#include "engine/ui/button.h"

namespace Viza {

/// Asks before diamonds are spent.
class UseDiaPopup : public Popup {
 public:
  Event<> onYes;

  /// The text holds {0}, the amount.
  void SetPopup(std::string_view contentText, int diaAmount);
  /// The text holds {0} and {1}, the two texts.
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
