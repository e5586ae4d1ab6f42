#pragma once
#include "core/popups/yes_no_popup.h"

namespace Viza {

/// Asks whether the player wants another quest for an advertisement.
class QuestAdConfirmPopup : public YesNoPopup {
 public:
  void Preview();
  COMPONENT(QuestAdConfirmPopup, YesNoPopup, Preview)
};

}  // namespace Viza
