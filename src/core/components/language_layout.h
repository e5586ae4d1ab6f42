#pragma once
#include "engine/component_type.h"

namespace Viza {

/// Beside a label: sets its letters as the player's language wants them.
///
///     <Label text="@next"><Add component="LanguageLayout" wide-spacing="8"/></Label>
class LanguageLayout : public Component {
 public:
  void OnEnabled() override;

 private:
  float wideSpacing = 0;  // between letters where they stand wide, as in Korean; 0: as the label has it
  bool unbroken = false;  // one line, in languages that would break within a word
  COMPONENT(LanguageLayout, Component, wideSpacing, unbroken)
};

}  // namespace Viza
