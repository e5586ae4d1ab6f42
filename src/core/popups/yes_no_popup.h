#pragma once
#include "core/popups/popup.h"
#include "engine/draw/label.h"
#include "engine/ui/button.h"

namespace Viza {

/// Asks a question. `onYes` is cleared when the popup closes.
class YesNoPopup : public Popup {
 public:
  Event<> onYes;

  /// If `yes` or `no` is empty, the button has its default text.
  void SetPopup(std::string_view title, std::string_view body, std::string_view yes = {},
                std::string_view no = {}, bool forcedWordWrapping = false);
  /// Like `SetPopup`, but as a warning: with a red button for "yes", and a cross instead of the button for
  /// "no".
  void SetUrgentPopup(std::string_view title, std::string_view body, std::string_view yes = {},
                      std::string_view no = {}, bool forcedWordWrapping = false);

  /// Adds a line below the question. Call this after SetPopup, which replaces the text.
  void AddLine(std::string_view line);

  void OnCreated() override;
  void CloseByManager() override;
  void PreviewClosing();
  void OnYes();
  void OnCloseButtonPressed() { Close(); }

 private:
  void SetButtonsUrgent(bool urgent);
  Ref<Label> titleText, bodyText, yesText, noText, urgentYesText;
  Ref<Button> yesButton, urgentYesButton, closeButton, urgentCloseButton;
  COMPONENT(YesNoPopup, Popup, titleText, bodyText, yesText, noText, urgentYesText, yesButton,
            urgentYesButton, closeButton, urgentCloseButton, PreviewClosing, OnYes, OnCloseButtonPressed)
};

/// For texts that may contain names or other input: its labels don't interpret markup.
class YesNoTextPopup : public YesNoPopup {
  COMPONENT(YesNoTextPopup, YesNoPopup)
};

}  // namespace Viza
