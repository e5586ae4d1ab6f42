#pragma once
#include "core/popups/popup.h"
#include "engine/draw/label.h"
#include "engine/ui/button.h"

namespace Viza {

/// Asks a question. Openers add what "yes" does to `onYes`, anew at each use.
class YesNoPopup : public Popup {
 public:
  Event<> onYes;

  /// Empty texts for yes and no mean the usual words.
  void SetPopup(std::string_view title, std::string_view body, std::string_view yes = {},
                std::string_view no = {}, bool forcedWordWrapping = false);
  /// The same with the warning buttons, for what cannot be undone.
  void SetUrgentPopup(std::string_view title, std::string_view body, std::string_view yes = {},
                      std::string_view no = {}, bool forcedWordWrapping = false);

  void OnCreated() override;
  void CloseByManager() override;
  void OnYes();
  void OnCloseButtonPressed() { Close(); }

 private:
  void ShowButtons(bool urgent);
  Ref<Label> titleText, bodyText, yesText, noText, urgentYesText;
  Ref<Button> yesButton, urgentYesButton, closeButton, urgentCloseButton;
  COMPONENT(YesNoPopup, Popup, titleText, bodyText, yesText, noText, urgentYesText, yesButton,
            urgentYesButton, closeButton, urgentCloseButton, OnYes, OnCloseButtonPressed)
};

/// The same for free texts, which its plain labels show as they stand.
class YesNoTextPopup : public YesNoPopup {
  COMPONENT(YesNoTextPopup, YesNoPopup)
};

}  // namespace Viza
