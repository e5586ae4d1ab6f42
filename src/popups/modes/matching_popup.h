#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "core/popups/popup.h"
#include "engine/draw/image.h"
#include "engine/draw/label.h"
#include "texts/text_getter.h"

namespace Viza {

/// Shown during the search for an opponent or partner. The caller manages the search, and cancels it when the
/// popup closes.
class MatchingPopup : public Popup {
 public:
  /// Resets the popup for a new search. Call it before SetEstimatedTime.
  void SetupText(GameMode mode);
  void SetEstimatedTime(int seconds);
  /// Shows a text instead of the estimated time.
  void SetNotice(std::string_view text);
  void SetTitle(std::string_view text) { titleText->text = text; }
  void ChangeTip(bool playSFX);

  void OnCreated() override;
  void OpenByManager() override;
  void OnFrame() override;
  void OnTouchDown(PointerEvent& touch) override;
  void OnEscapeButtonClicked() override {
    if (closeButtonObject->IsSelfActive()) Close();
  }
  void OnCloseButtonPressed() { Close(); }
  void Preview();
  void PreviewLate();

 private:
  static constexpr int MaxDotCount = 3;
  static constexpr float _hideCloseButtonTime = 10;
  void ShowTitle();
  void ShowSubtitle();
  void UpdateCloseButton();

  Ref<Label> titleText, subtitleText, tipText, tipTitleText;
  Ref<Image> kingImage;  // the player's own
  Ref<Image> versus;     // the icon between the two sides
  Ref<SceneObject> closeButtonObject;
  double lastUpdateDotTime = 0, _openedTime = 0;  // in seconds, from CappedRealTime()
  int dotCount = 0;
  std::vector<Texts::TextGetter> tips;
  std::size_t tipIndex = 0;
  std::string m_notice;
  // `leftTimeSec` is the estimated time that remains. `prevTimeSec` ensures that it decreases only once per
  // second.
  int leftTimeSec = 6, prevTimeSec = 0;
  COMPONENT(MatchingPopup, Popup, titleText, subtitleText, tipText, tipTitleText, kingImage, versus,
            closeButtonObject, OnCloseButtonPressed, Preview, PreviewLate)
};

}  // namespace Viza
