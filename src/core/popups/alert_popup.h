#pragma once
#include "core/popups/popup.h"
#include "engine/draw/label.h"

namespace Viza {

/// A message with a button to confirm it. The texts may contain markup, unless `isPredefined` is false.
class AlertPopup : public Popup {
 public:
  /// Opens the popup in the current scene, if there is one. The texts may contain markup.
  static void Open(std::string_view title, std::string_view text);
  void SetTitle(std::string_view text, bool isPredefined = true);
  void SetText(std::string_view text, bool isPredefined = true);
  /// Call this after SetTitle, which resets the button's text. If `onConfirmed` is set, pressing the button
  /// calls it and doesn't close the popup.
  void SetConfirmButton(std::string_view text, std::function<void()> onConfirmed = {});

  void OnCreated() override;
  void CloseByManager() override;
  void OnButtonPressed();
  void OnCloseButtonPressed() { Close(); }
  void PreviewLong();
  void PreviewUpdate();

 private:
  Ref<Label> titleText, bodyText, confirmText, titleAltText, bodyAltText;
  std::function<void()> onConfirm;
  COMPONENT(AlertPopup, Popup, titleText, bodyText, confirmText, titleAltText, bodyAltText, OnButtonPressed,
            OnCloseButtonPressed, PreviewLong, PreviewUpdate)
};

}  // namespace Viza
