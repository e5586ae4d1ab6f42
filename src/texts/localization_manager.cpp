#include "texts/localization_manager.h"

#include <algorithm>
#include <array>
#include <cstdlib>

#include "engine/device/application.h"
#include "engine/device/preferences.h"
#include "engine/format.h"
#include "texts/account.h"
#include "texts/label_texts.h"
#include "texts/ranking.h"

namespace Viza {
namespace {

/// How a language writes dates. Names that its pattern doesn't use are absent.
struct Culture {
  VimoLanguage language;
  std::string_view pattern, startPrefix, endPrefix;
  std::array<std::string_view, 7> days;  // from Sunday
  std::array<std::string_view, 12> months;
};

constexpr Culture kCultures[] = {
    {VimoLanguage::English,
     "ddd, d MMM HH:mm 'GMT'",
     "Start: ",
     "End: ",
     {"Sun", "Mon", "Tue", "Wed", "Thu", "Fri", "Sat"},
     {"Jan", "Feb", "Mar", "Apr", "May", "Jun", "Jul", "Aug", "Sep", "Oct", "Nov", "Dec"}},
    {VimoLanguage::Korean,
     "MMM d일 HH:mm 'GMT'",
     "시작: ",
     "종료: ",
     {},
     {"1월", "2월", "3월", "4월", "5월", "6월", "7월", "8월", "9월", "10월", "11월", "12월"}},
    {VimoLanguage::Simplified, "M月 d日 HH:mm 'GMT'", "开始：", "结束：", {}, {}},
    {VimoLanguage::Traditional, "M月 d日 HH:mm 'GMT'", "開始：", "結束：", {}, {}},
    {VimoLanguage::Japanese, "M月 d日 HH:mm 'GMT'", "開始：", "終了：", {}, {}},
    {VimoLanguage::German,
     "ddd, d. MMM HH:mm 'GMT'",
     "Anfang: ",
     "Ende: ",
     {"So", "Mo", "Di", "Mi", "Do", "Fr", "Sa"},
     {"Jan", "Feb", "Mär", "Apr", "Mai", "Jun", "Jul", "Aug", "Sep", "Okt", "Nov", "Dez"}},
    {VimoLanguage::French,
     "ddd, d MMM HH:mm 'GMT'",
     "Début: ",
     "Fin: ",
     {"dim.", "lun.", "mar.", "mer.", "jeu.", "ven.", "sam."},
     {"janv.", "févr.", "mars", "avr.", "mai", "juin", "juil.", "août", "sept.", "oct.", "nov.", "déc."}},
    {VimoLanguage::Spanish,
     "ddd, d MMM HH:mm 'GMT'",
     "Comienzo: ",
     "Final: ",
     {"dom", "lun", "mar", "mié", "jue", "vie", "sáb"},
     {"ene", "feb", "mar", "abr", "may", "jun", "jul", "ago", "sep", "oct", "nov", "dic"}},
    {VimoLanguage::Portuguese,
     "ddd, d MMM HH:mm 'GMT'",
     "Início: ",
     "Fim: ",
     {"dom", "seg", "ter", "qua", "qui", "sex", "sáb"},
     {"jan", "fev", "mar", "abr", "mai", "jun", "jul", "ago", "set", "out", "nov", "dez"}},
    {VimoLanguage::Russian,
     "d MMM HH:mm по Гринвичу",
     "Начало: ",
     "Конец: ",
     {},
     {"янв", "фев", "мар", "апр", "мая", "июн", "июл", "авг", "сен", "окт", "ноя", "дек"}},
};

const Culture& CultureOf(VimoLanguage language) {
  const auto* found = std::ranges::find(kCultures, language, &Culture::language);
  return found != std::end(kCultures) ? *found : kCultures[0];
}

std::string WriteDate(DateTime time, const Culture& culture) {
  const auto day = std::chrono::floor<std::chrono::days>(time);
  const std::chrono::year_month_day date(day);
  const auto month = static_cast<unsigned>(date.month());
  const std::chrono::hh_mm_ss clock(std::chrono::floor<std::chrono::minutes>(time - day));
  std::string text;
  std::string_view rest = culture.pattern;
  const auto take = [&rest](std::string_view token) {
    if (!rest.starts_with(token)) return false;
    rest.remove_prefix(token.size());
    return true;
  };
  while (!rest.empty()) {
    if (take("'")) {
      const std::size_t end = rest.find('\'');
      text += rest.substr(0, end);
      rest.remove_prefix(end + 1);
    } else if (take("ddd")) {
      text += culture.days[std::chrono::weekday(day).c_encoding()];
    } else if (take("d")) {
      text += ToText(static_cast<unsigned>(date.day()));
    } else if (take("MMM")) {
      text += culture.months[month - 1];
    } else if (take("M")) {
      text += ToText(month);
    } else if (take("HH")) {
      text += ToText(clock.hours().count(), "00");
    } else if (take("mm")) {
      text += ToText(clock.minutes().count(), "00");
    } else {
      text += rest[0];
      rest.remove_prefix(1);
    }
  }
  return text;
}

}  // namespace

VimoLanguage LocalizationManager::CurrentSystemLanguage() {
  if (const auto locale = ArgumentAfter("--language")) return LanguageOfLocale(*locale);
  for (const char* variable : {"LC_ALL", "LC_MESSAGES", "LANG"})
    if (const char* locale = std::getenv(variable); locale && *locale) return LanguageOfLocale(locale);
  return VimoLanguage::English;
}

VimoLanguage LocalizationManager::StartLanguage() {
  const std::string saved = Preferences::GetText(PrefsKey, NameOf(CurrentSystemLanguage()));
  return ValueOfNameOrNumber<VimoLanguage>(saved).value_or(VimoLanguage::None);
}

VimoLanguage LocalizationManager::LanguageOfLocale(std::string_view locale) {
  static constexpr std::pair<std::string_view, VimoLanguage> kLanguages[] = {
      {"fr", VimoLanguage::French},        {"de", VimoLanguage::German},
      {"ja", VimoLanguage::Japanese},      {"ko", VimoLanguage::Korean},
      {"pt", VimoLanguage::Portuguese},    {"ru", VimoLanguage::Russian},
      {"es", VimoLanguage::Spanish},       {"zh_CN", VimoLanguage::Simplified},
      {"zh_SG", VimoLanguage::Simplified}, {"zh_TW", VimoLanguage::Traditional},
      {"zh_HK", VimoLanguage::Traditional}};
  const std::string_view region = locale.substr(0, locale.find_first_of(".@"));
  const std::string_view language = region.substr(0, region.find('_'));
  for (const auto& [name, value] : kLanguages)
    if (name == region || name == language) return value;
  return VimoLanguage::English;
}

void LocalizationManager::SetupTextData(VimoLanguage language) { ShowLanguage(language); }

bool LocalizationManager::IsForcedDisableWordWraping() {
  switch (playerLanguage.Get().value_or(VimoLanguage::None)) {
    case VimoLanguage::Korean:
    case VimoLanguage::Simplified:
    case VimoLanguage::Traditional:
    case VimoLanguage::Japanese:
      return true;
    default:
      return false;
  }
}

std::string_view LocalizationManager::GetLanguageText(VimoLanguage language) {
  switch (language) {
    case VimoLanguage::Korean:
      return Texts::langKorean();
    case VimoLanguage::Simplified:
      return Texts::langSimplified();
    case VimoLanguage::Traditional:
      return Texts::langTraditional();
    case VimoLanguage::Japanese:
      return Texts::langJapanese();
    case VimoLanguage::German:
      return Texts::langGerman();
    case VimoLanguage::French:
      return Texts::langFrench();
    case VimoLanguage::Spanish:
      return Texts::langSpanish();
    case VimoLanguage::Portuguese:
      return Texts::langPortuguese();
    case VimoLanguage::Russian:
      return Texts::langRussian();
    default:
      return Texts::langEnglish();
  }
}

std::string_view LocalizationManager::GetLocalizedText(VimoLanguage language,
                                                       std::span<const LocalizedText> texts,
                                                       std::string_view defaultText) {
  const auto found = std::ranges::find(texts, language, &LocalizedText::language);
  return found != texts.end() ? std::string_view(found->value) : defaultText;
}

std::string LocalizationManager::GetLocalizedDateTime(VimoLanguage language, DateTime time) {
  return WriteDate(time, CultureOf(language));
}

std::string LocalizationManager::GetLocalizedStartDate(VimoLanguage language, DateTime time) {
  return std::string(CultureOf(language).startPrefix) + GetLocalizedDateTime(language, time);
}

std::string LocalizationManager::GetLocalizedEndDate(VimoLanguage language, DateTime time) {
  return std::string(CultureOf(language).endPrefix) + GetLocalizedDateTime(language, time);
}

std::string LocalizationManager::GetOridinal(std::int32_t number) {
  const auto& language = playerLanguage.Get();
  if (!language) return ToText(number);
  const bool isTeen = number >= 11 && number <= 13;
  const int rank = language == VimoLanguage::English && !isTeen ? number % 10 : number;
  const std::string_view suffix = rank == 1   ? Texts::ordinalPostfix01()
                                  : rank == 2 ? Texts::ordinalPostfix02()
                                  : rank == 3 ? Texts::ordinalPostfix03()
                                              : Texts::ordinalPostfixCommon();
  return Format("{0}{1}", number, suffix);
}

}  // namespace Viza
