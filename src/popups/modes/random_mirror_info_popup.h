#pragma once
#include "core/popups/popup.h"
#include "engine/draw/label.h"

namespace Viza {

/// Tells by which rules mirror duels are fought.
class RandomMirrorInfoPopup : public Popup {
 public:
  void SetTitle(std::string_view text) { titleText->text = text; }
  /// What both players get, and how hard their towers hit.
  void SetText(std::string_view first, std::string_view second);

 private:
  Ref<Label> titleText, text1, text2;
  COMPONENT(RandomMirrorInfoPopup, Popup, titleText, text1, text2)
};

}  // namespace Viza
