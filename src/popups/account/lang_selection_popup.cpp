/*
 * Offers a button for each language and changes the game's language once the player confirms.
 * OnCreated sorts the languages and adds buttons as needed, and OnEnabled then disables the one
 * for the current language. A click leads to OnClickLanguage and, after a yes, to Change. These
 * two are static and capture only values, so their callbacks don't depend on the popup still
 * existing.
 */
#include "popups/account/lang_selection_popup.h"

#include <algorithm>

#include "core/popups/alert_popup.h"
#include "core/popups/spinner_popup.h"
#include "core/popups/yes_no_popup.h"
#include "core/scenes/spotlight.h"
#include "engine/format.h"
#include "player/backend/failure_text.h"
#include "player/backend/lobby_component.h"
#include "player/player_data.h"
#include "player/session/online_manager.h"
#include "records/player_keys.h"
#include "texts/account.h"
#include "texts/failures.h"
#include "texts/languages.h"
#include "texts/localization_manager.h"

namespace Viza {

REGISTER_COMPONENT(LanguageButton);
REGISTER_COMPONENT(LangSelectionPopup);

void LanguageButton::SetLanguage(VimoLanguage language) {
  m_language = language;
  buttonText->text = LocalizationManager::GetLanguageText(language);
}

std::vector<VimoLanguage> SortLanguagesFor(VimoLanguage systemLanguage) {
  using enum VimoLanguage;
  std::vector<VimoLanguage> languages;
  for (const LanguageInfo& info : Languages()) languages.push_back(info.language);
  const auto isChineseOrKorean = [](VimoLanguage one) {
    return one == Simplified || one == Traditional || one == Korean;
  };
  // Swaps the second and third languages, so the list must have at least three.
  if (systemLanguage == English) std::swap(languages[1], languages[2]);
  // Brings these three languages to the front and otherwise keeps the order. For a Traditional
  // system, the list English, Korean, Simplified, Traditional becomes Korean, Simplified,
  // Traditional, English, and the next step then moves Traditional to the start.
  if (systemLanguage == Simplified || systemLanguage == Traditional)
    std::ranges::stable_partition(languages, isChineseOrKorean);
  // Runs last so that nothing is placed before the system language. If the list lacks that
  // language, the order stays as it is.
  std::ranges::stable_partition(languages, [=](VimoLanguage one) { return one == systemLanguage; });
  return languages;
}

void LangSelectionPopup::OnCreated() {
  Popup::OnCreated();
  const auto languages = SortLanguagesFor(LocalizationManager::CurrentSystemLanguage());
  // The first button must exist, since the others are copied from it. This refers to its object
  // and not to the vector's element, which can move when the vector grows.
  SceneObject& first = buttons[0]->Object();
  while (buttons.size() < languages.size())
    buttons.emplace_back(Instantiate(first, first.Parent()).Get<LanguageButton>());
  for (std::size_t i = 0; i < languages.size(); ++i) {
    buttons[i]->SetLanguage(languages[i]);
    buttons[i]->onClick.Add(this, [language = languages[i]] { OnClickLanguage(language); });
  }
}

// Done whenever the popup is enabled and not just once in OnCreated, because the current language
// can change in between.
void LangSelectionPopup::OnEnabled() {
  for (const Ref<LanguageButton>& button : buttons)
    button->interactable = button->LangType() != PlayerData::instance().Language();
}

void LangSelectionPopup::OnClickLanguage(VimoLanguage language) {
  Spotlight::sceneCommand()->OpenPopup<YesNoPopup>([=](YesNoPopup& popup) {
    popup.SetPopup(Texts::langSelection(),
                   Format(Texts::langSelectionDesc(), LocalizationManager::GetLanguageText(language)));
    popup.onYes.Add(&popup, [=] { Change(language); });
  });
}

/// Saves the language and returns to the title screen, because the lobby doesn't update all texts that it
/// already shows. If saving fails, restores the old language.
void LangSelectionPopup::Change(VimoLanguage language) {
  PlayerData& player = PlayerData::instance();
  // Read before the setting is overwritten, because the reason text and the restoring after a
  // failure need the old value.
  const VimoLanguage previousLanguage = player.Language();
  const std::string reason =
      Format("LangSelectionPopup::OnClickLanguage {0}->{1}", NameOf(previousLanguage), NameOf(language));
  // UpdateSetting isn't given the language, so the new value has to be in the settings before the
  // call.
  player.settings.language = static_cast<int>(language);
  const auto hideSpinner = ShowSpinner();
  LobbyComponent::UpdateSetting(
      [=] {
        hideSpinner();
        // Listeners learn of the new language before the scene is reset. Without an OnlineManager,
        // there is no reset.
        PlayerData::instance().LanguageChanged.Raise(language);
        if (OnlineManager* online = OnlineManager::instance) online->LoadResetScene(reason);
      },
      [=](const std::string& error) {
        // LanguageChanged is raised only on success, so no listener has to be told of the old
        // language here.
        PlayerData::instance().settings.language = static_cast<int>(previousLanguage);
        // The server may have saved the new language although the request failed, so this saves the old one
        // again.
        PlayerData::instance().Save(PlayerDataKey::settings);
        hideSpinner();
        AlertPopup::Open(Texts::requestFailed(), FailureText(error));
      });
}

}  // namespace Viza
