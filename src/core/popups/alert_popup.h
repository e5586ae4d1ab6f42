#pragma once
#include "core/popups/popup.h"
#include "engine/draw/label.h"

namespace Viza {

/// A message with one button. Texts of our own may be rich; free ones, such as a server's reason, are plain.
class AlertPopup : public Popup {
 public:
  /// In the current scene, if there is one, with texts of our own.
  static void Open(std::string_view title, std::string_view text);
  void SetTitle(std::string_view text, bool isPredefined = true);
  void SetText(std::string_view text, bool isPredefined = true);
  /// After SetTitle, which sets the label too. With an action the popup stays open when it is pressed.
  void SetConfirmButton(std::string_view text, std::function<void()> onConfirmed = {});

  void OnCreated() override;
  void CloseByManager() override;
  void OnButtonPressed();
  void OnCloseButtonPressed() { Close(); }
  void PreviewLong();

 private:
  Ref<Label> titleText, bodyText, confirmText, titleAltText, bodyAltText;
  std::function<void()> onConfirm;
  COMPONENT(AlertPopup, Popup, titleText, bodyText, confirmText, titleAltText, bodyAltText, OnButtonPressed,
            OnCloseButtonPressed, PreviewLong)
};

}  // namespace Viza
