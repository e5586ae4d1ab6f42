#include "core/components/language_layout.h"

#include "engine/draw/label.h"
#include "texts/localization_manager.h"

namespace Viza {

REGISTER_COMPONENT(LanguageLayout);

void LanguageLayout::OnEnabled() {
  Label* label = Object().Get<Label>();
  if (!label) return;
  if (wideSpacing != 0 && LocalizationManager::IsWideCharacterSpacing())
    label->characterSpacing = wideSpacing;
  if (unbroken && LocalizationManager::IsForcedDisableWordWraping()) label->wrap = false;
}

}  // namespace Viza
