/*
 * Chooses the language at startup and formats dates and ordinals for a language. The choice goes
 * from the saved preference to the command line, then to the locale variables of the environment,
 * and ends at English. Dates are built from the patterns and names in LanguageInfo. The date
 * functions take the language as an argument, while GetOridinal and IsForcedDisableWordWraping
 * depend on playerLanguage, which SetupTextData doesn't change.
 */
#include "texts/localization_manager.h"

#include <algorithm>
#include <cstdlib>

#include "engine/device/application.h"
#include "engine/device/preferences.h"
#include "engine/format.h"
#include "texts/label_texts.h"
#include "texts/languages.h"
#include "texts/ranking.h"

namespace Viza {
namespace {

// Reads the pattern from left to right and replaces its tokens. "M月 d日 HH:mm 'GMT'" gives "2月 3日
// 14:05 GMT" for 3 February, 14:05.
std::string FormatDate(DateTime time, const LanguageInfo& language) {
  // floor rounds down even for times before 1970, so `time - day` is never negative.
  const auto day = std::chrono::floor<std::chrono::days>(time);
  const std::chrono::year_month_day date(day);
  const auto month = static_cast<unsigned>(date.month());
  const std::chrono::hh_mm_ss clock(std::chrono::floor<std::chrono::minutes>(time - day));
  std::string text;
  std::string_view rest = language.datePattern;
  // Advances `rest` only on a match, so a failed attempt leaves the pattern for the next one.
  // Longer tokens must be tried first: "d" before "ddd" would print the day's number three times.
  const auto tryConsume = [&rest](std::string_view token) {
    if (!rest.starts_with(token)) return false;
    rest.remove_prefix(token.size());
    return true;
  };
  while (!rest.empty()) {
    if (tryConsume("'")) {
      // Quoted text is copied unchanged; without the quotes, the "M" in "GMT" would become the
      // month. Each opening quote in a pattern needs a closing one.
      const std::size_t end = rest.find('\'');
      text += rest.substr(0, end);
      rest.remove_prefix(end + 1);
    } else if (tryConsume("ddd")) {
      // c_encoding counts from 0 for Sunday, which matches the order of `days`.
      text += language.days[std::chrono::weekday(day).c_encoding()];
    } else if (tryConsume("d")) {
      text += ToText(static_cast<unsigned>(date.day()));
    } else if (tryConsume("MMM")) {
      text += language.months[month - 1];
    } else if (tryConsume("M")) {
      text += ToText(month);
    } else if (tryConsume("HH")) {
      text += ToText(clock.hours().count(), "00");
    } else if (tryConsume("mm")) {
      text += ToText(clock.minutes().count(), "00");
    } else {
      // Copies one byte. The bytes of a multi-byte UTF-8 character never equal an ASCII token, so
      // such characters arrive whole.
      text += rest[0];
      rest.remove_prefix(1);
    }
  }
  return text;
}

}  // namespace

VimoLanguage LocalizationManager::CurrentSystemLanguage() {
  if (const auto locale = ArgumentAfter("--language")) return LanguageOfLocale(*locale);
  // The first variable that is set and not empty decides, even if its language isn't translated:
  // LC_ALL=pl_PL gives English although LANG is de_DE.
  for (const char* variable : {"LC_ALL", "LC_MESSAGES", "LANG"})
    if (const char* locale = std::getenv(variable); locale && *locale) return LanguageOfLocale(locale);
  return VimoLanguage::English;
}

VimoLanguage LocalizationManager::GetInitialLanguage() {
  const std::string saved = Preferences::GetText(PrefsKey, NameOf(CurrentSystemLanguage()));
  // A saved value that can't be read as a language gives None, which GetLanguageInfo treats as
  // English.
  return ValueOfNameOrNumber<VimoLanguage>(saved).value_or(VimoLanguage::None);
}

VimoLanguage LocalizationManager::LanguageOfLocale(std::string_view locale) {
  // "de_AT.UTF-8" gives the region "de_AT" and the language "de", and the latter matches German.
  // "zh_TW" matches only as a region, and "zh" alone matches no row.
  const std::string_view region = locale.substr(0, locale.find_first_of(".@"));
  const std::string_view language = region.substr(0, region.find('_'));
  for (const LanguageInfo& info : Languages())
    for (const std::string_view name : info.systemLocales)
      if (!name.empty() && (name == region || name == language)) return info.language;
  return VimoLanguage::English;
}

void LocalizationManager::SetupTextData(VimoLanguage language) { ApplyLanguage(language); }

bool LocalizationManager::IsForcedDisableWordWraping() {
  // Counts as None until the account is loaded, which gives the English setting, false.
  return GetLanguageInfo(playerLanguage.Get().value_or(VimoLanguage::None)).hasUnbrokenTitles;
}

std::string_view LocalizationManager::GetLanguageText(VimoLanguage language) {
  return Texts::Get(GetLanguageInfo(language).name);
}

// The first entry for the language wins. The result is a view, so the text behind it must outlive
// its use.
std::string_view LocalizationManager::GetLocalizedText(VimoLanguage language,
                                                       std::span<const LocalizedText> texts,
                                                       std::string_view defaultText) {
  const auto found = std::ranges::find(texts, language, &LocalizedText::language);
  return found != texts.end() ? std::string_view(found->value) : defaultText;
}

std::string LocalizationManager::GetLocalizedDateTime(VimoLanguage language, DateTime time) {
  return FormatDate(time, GetLanguageInfo(language));
}

std::string LocalizationManager::GetLocalizedStartDate(VimoLanguage language, DateTime time) {
  return std::string(GetLanguageInfo(language).startDatePrefix) + GetLocalizedDateTime(language, time);
}

std::string LocalizationManager::GetLocalizedEndDate(VimoLanguage language, DateTime time) {
  return std::string(GetLanguageInfo(language).endDatePrefix) + GetLocalizedDateTime(language, time);
}

std::string LocalizationManager::GetOridinal(std::int32_t number) {
  const auto& language = playerLanguage.Get();
  if (!language) return ToText(number);
  const bool isTeen = number >= 11 && number <= 13;
  // English goes by the last digit, so 22 takes the suffix of 2, but 11 to 13 keep the common one.
  // Other languages use special suffixes only for 1, 2 and 3 themselves.
  const int rank = language == VimoLanguage::English && !isTeen ? number % 10 : number;
  const std::string_view suffix = rank == 1   ? Texts::ordinalPostfix01()
                                  : rank == 2 ? Texts::ordinalPostfix02()
                                  : rank == 3 ? Texts::ordinalPostfix03()
                                              : Texts::ordinalPostfixCommon();
  return Format("{0}{1}", number, suffix);
}

}  // namespace Viza
