#pragma once
#include "engine/component_type.h"

namespace Viza {

/// Beside a label: sets its letters as the player's language wants them, as long as it is enabled.
///
///     <Label text="@next"><Add component="LanguageLayout" wide-spacing="8"/></Label>
class LanguageLayout : public Component {
 public:
  void OnCreated() override;
  void OnEnabled() override { Apply(); }
  void OnFrame() override { Apply(); }  // the player may choose another
  void OnDisabled() override;

 private:
  void Apply();

  float wideSpacing = 0;  // between letters where they stand wide, as in Korean; 0: as the label has it
  bool unbroken = false;  // one line, in languages that would break within a word
  float m_spacing = 0;    // the label's own
  bool m_wrap = true;
  COMPONENT(LanguageLayout, Component, wideSpacing, unbroken)
};

}  // namespace Viza
