#pragma once
#include "engine/component_type.h"

namespace Viza {

/// Adjusts the character spacing and wrapping of its object's label to the player's language.
///
///     <Label text="@next"><Add component="LanguageLayout" korean-spacing="8"/></Label>
class LanguageLayout : public Component {
 public:
  void OnCreated() override;
  void OnEnabled() override { Apply(); }
  void OnFrame() override { Apply(); }  // the player may change the language
  void OnDisabled() override;

 private:
  void Apply();

  float koreanSpacing = 0;      // character spacing in Korean; 0: unchanged
  bool noWrapInCjk = false;     // turns off wrapping in Chinese, Japanese and Korean
  float m_originalSpacing = 0;  // the label's original spacing
  bool m_originalWrap = true;
  COMPONENT(LanguageLayout, Component, koreanSpacing, noWrapInCjk)
};

}  // namespace Viza
