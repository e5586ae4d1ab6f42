#pragma once
#include "engine/ui/button.h"

namespace Viza {

/// A button that can look disabled but still reacts to taps, for example to explain why it is disabled.
class DisableButton : public Button {
 public:
  Sprite enabledSprite;
  void SetAbleState(bool isEnabled) { sprite = isEnabled ? enabledSprite : disabledSprite; }

  COMPONENT(DisableButton, Button, enabledSprite)
};

}  // namespace Viza
