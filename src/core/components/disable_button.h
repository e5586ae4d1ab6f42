#pragma once
#include "engine/ui/button.h"

namespace Viza {

/// A button that can look disabled and still tell, when it is tapped, why it does nothing.
class DisableButton : public Button {
 public:
  Sprite enabledSprite;
  void SetAbleState(bool able) { sprite = able ? enabledSprite : disabledSprite; }

  COMPONENT(DisableButton, Button, enabledSprite)
};

}  // namespace Viza
