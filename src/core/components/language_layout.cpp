#include "core/components/language_layout.h"

#include "engine/draw/label.h"
#include "texts/localization_manager.h"

namespace Viza {

REGISTER_COMPONENT(LanguageLayout);

void LanguageLayout::OnCreated() {
  const Label& label = *Object().Get<Label>();
  m_originalSpacing = label.characterSpacing;
  m_originalWrap = label.wrap;
}

void LanguageLayout::Apply() {
  Label& label = *Object().Get<Label>();
  const bool usesKoreanSpacing = koreanSpacing != 0 && LocalizationManager::IsWideCharacterSpacing();
  label.characterSpacing = usesKoreanSpacing ? koreanSpacing : m_originalSpacing;
  label.wrap = m_originalWrap && !(noWrapInCjk && LocalizationManager::IsForcedDisableWordWraping());
}

void LanguageLayout::OnDisabled() {
  Label& label = *Object().Get<Label>();
  label.characterSpacing = m_originalSpacing;
  label.wrap = m_originalWrap;
}

}  // namespace Viza
