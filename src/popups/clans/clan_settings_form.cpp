#include "popups/clans/clan_settings_form.h"

#include <tuple>

#include "engine/format.h"
#include "rules/constants/lobby.h"
#include "texts/clans.h"
#include "texts/localization_manager.h"
#include "widgets/ui_toggle_selector.h"

namespace Viza {

REGISTER_COMPONENT(ClanSettingsForm);

static constexpr int kTrophyStepCount = 8, kTrophiesPerStep = 1'000;
static constexpr std::string_view kAllLanguages = "All";

void ShowLength(const TextField& field, Label& label) {
  label.text = Format("({0}/{1})", field.Length(), field.limit);
}

void ClanSettingsForm::OnCreated() { noticeField->limit = Constants::ClanNoticeCharacterLimit; }

void ClanSettingsForm::OnNoticeFieldValueChanged() { ShowLength(*noticeField, *noticeCharCountLabel); }

void ClanSettingsForm::Show(const ClanInfoObject& info) {
  std::vector<std::string> types, trophies, languages;
  for (const auto& [type, name] : kValues<ClanTypes>) types.emplace_back(Texts::GetClanTypeText(type));
  for (int step = 0; step <= kTrophyStepCount; ++step)
    trophies.push_back(std::to_string(step * kTrophiesPerStep));
  for (const auto& [language, name] : kValues<VimoLanguage>)
    languages.emplace_back(language == VimoLanguage::None ? kAllLanguages
                                                          : LocalizationManager::GetLanguageText(language));
  typeToggle->SetData(std::move(types), static_cast<int>(info.GetClanType()));
  requiredTrophiesToggle->SetData(std::move(trophies));
  requiredTrophiesToggle->SetIndexFromValue(std::to_string(info.requiredTrophies));
  languageToggle->SetData(
      std::move(languages),
      static_cast<int>(ValueOf<VimoLanguage>(info.language).value_or(VimoLanguage::None)));
  noticeField->placeholder = std::string(Texts::clanCreate_notice()) + "...";
  noticeField->SetSilently(info.notice);
  OnNoticeFieldValueChanged();
  WriteTo(m_initialSettings);
}

void ClanSettingsForm::WriteTo(CreateClanArgs& args) const {
  const auto language = static_cast<VimoLanguage>(languageToggle->SelectedIndex());
  args.type = NameOf(static_cast<ClanTypes>(typeToggle->SelectedIndex()));
  args.notice = noticeField->Text();
  args.requiredTrophies = requiredTrophiesToggle->SelectedIndex() * kTrophiesPerStep;
  args.language = language == VimoLanguage::None ? kAllLanguages : NameOf(language);
}

bool ClanSettingsForm::HasChanges() const {
  CreateClanArgs current;
  WriteTo(current);
  const auto toTuple = [](const CreateClanArgs& args) {
    return std::tie(args.type, args.notice, args.requiredTrophies, args.language);
  };
  return toTuple(current) != toTuple(m_initialSettings);
}

}  // namespace Viza
