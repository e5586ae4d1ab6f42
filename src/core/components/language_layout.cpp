#include "core/components/language_layout.h"

#include "engine/draw/label.h"
#include "texts/localization_manager.h"

namespace Viza {

REGISTER_COMPONENT(LanguageLayout);

void LanguageLayout::OnCreated() {
  const Label& label = *Object().Get<Label>();
  m_spacing = label.characterSpacing;
  m_wrap = label.wrap;
}

void LanguageLayout::Apply() {
  Label& label = *Object().Get<Label>();
  const bool isWide = wideSpacing != 0 && LocalizationManager::IsWideCharacterSpacing();
  label.characterSpacing = isWide ? wideSpacing : m_spacing;
  label.wrap = m_wrap && !(unbroken && LocalizationManager::IsForcedDisableWordWraping());
}

void LanguageLayout::OnDisabled() {
  Label& label = *Object().Get<Label>();
  label.characterSpacing = m_spacing;
  label.wrap = m_wrap;
}

}  // namespace Viza
