#pragma once
#include "core/popups/popup.h"
#include "engine/draw/label.h"

namespace Viza {

/// Shows that the player has reached a new level. A tap anywhere closes it.
class LevelUpPopup : public Popup, public ITapped {
 public:
  void SetPopup(int previous, int reached);
  void OnTapped(PointerEvent&) override { Close(); }
  void Preview() { SetPopup(12, 13); }

 private:
  Ref<Label> prevLevel, nextLevel;
  Ref<Label> crestLevel;
  Ref<Animator> crest;
  COMPONENT(LevelUpPopup, Popup, prevLevel, nextLevel, crestLevel, crest, Preview)
};

}  // namespace Viza
