#pragma once
#include "core/popups/popup.h"
#include "engine/draw/label.h"

namespace Viza {

/// Explains the rules of mirror duels.
class RandomMirrorInfoPopup : public Popup {
 public:
  void SetTitle(std::string_view text) { titleText->text = text; }
  /// Sets the two paragraphs of the explanation.
  void SetText(std::string_view first, std::string_view second);

 private:
  Ref<Label> titleText, text1, text2;
  COMPONENT(RandomMirrorInfoPopup, Popup, titleText, text1, text2)
};

}  // namespace Viza
