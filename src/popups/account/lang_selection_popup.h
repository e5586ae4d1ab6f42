#pragma once
#include <vector>

#include "core/popups/popup.h"
#include "engine/draw/label.h"
#include "engine/ui/button.h"
#include "rules/language.h"

namespace Viza {

/// A button with a language's name in that language.
class LanguageButton : public Button {
 public:
  void SetLanguage(VimoLanguage language);
  VimoLanguage LangType() const { return m_language; }

 private:
  Ref<Label> buttonText;
  VimoLanguage m_language{};
  COMPONENT(LanguageButton, Button, buttonText)
};

/// Lets the player choose the language of the game, which then restarts.
class LangSelectionPopup : public Popup {
 public:
  void OnCreated() override;
  void OnEnabled() override;

 private:
  static void OnClickLanguage(VimoLanguage language);
  static void Change(VimoLanguage language);

  std::vector<Ref<LanguageButton>> buttons;
  COMPONENT(LangSelectionPopup, Popup, buttons)
};

/// Returns the languages in the order in which the popup lists them, beginning with `systemLanguage`.
std::vector<VimoLanguage> SortLanguagesFor(VimoLanguage systemLanguage);

}  // namespace Viza
