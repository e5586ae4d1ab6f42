#pragma once
#include <array>
#include <span>
#include <string_view>

#include "rules/language.h"
#include "texts/text_key.h"

namespace Viza {

struct TextTable;

/// The properties of a language. The comments use German as the example.
struct LanguageInfo {
  VimoLanguage language;
  const TextTable* texts;
  TextKey name;             // "Deutsch"; the same in all tables
  std::string_view code;    // "de"; selects the fonts
  std::string_view locale;  // "de-DE"; the key of its texts in mail
  std::string_view flag;    // "de"; the country flag of new accounts

  std::string_view datePattern;                     // "ddd, d. MMM HH:mm 'GMT'" gives "Mo, 3. Feb 14:05 GMT"
  std::string_view startDatePrefix, endDatePrefix;  // "Anfang: ", "Ende: "
  std::array<std::string_view, 7> days;             // names for "ddd" in datePattern, from Sunday
  std::array<std::string_view, 12> months;          // names for "MMM" in datePattern

  std::string_view appleSignIn, appleSignOut;  // button labels

  // The operating system's locales that select this language; "de" includes "de_AT". The game's `--language`
  // option accepts only the first one.
  std::array<std::string_view, 2> systemLocales{code};
  std::string_view supportCode = code;  // the language code that the support desk uses
  bool hasUnbrokenTitles = false;  // keeps short titles on one line instead of breaking them within a word
};

/// Returns all languages. Their order affects the order in LangSelectionPopup.
std::span<const LanguageInfo> Languages();

/// Returns the properties of a language, or those of English for None and unknown values.
const LanguageInfo& GetLanguageInfo(VimoLanguage language);

}  // namespace Viza
