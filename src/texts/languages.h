#pragma once
#include <array>
#include <span>
#include <string_view>

#include "rules/language.h"
#include "texts/text_key.h"

namespace Viza {

struct TextTable;

/// What the game needs to know about a language. German is the example in the comments.
struct LanguageInfo {
  VimoLanguage language;
  const TextTable* texts;
  TextKey name;             // "Deutsch", in every language
  std::string_view code;    // "de"; selects the fonts
  std::string_view locale;  // "de-DE"; the key of its texts in mails
  std::string_view flag;    // "de"; the country of most new players

  std::string_view datePattern;             // "ddd, d. MMM HH:mm 'GMT'" writes "Mo, 3. Feb 14:05 GMT"
  std::string_view startPrefix, endPrefix;  // "Anfang: ", "Ende: "
  std::array<std::string_view, 7> days;     // for "ddd", from Sunday
  std::array<std::string_view, 12> months;  // for "MMM"

  std::string_view appleSignIn, appleSignOut;  // in Apple's own words

  // The system's locales that select this language; "de" includes "de_AT". The first is also what
  // `--language` of the game accepts.
  std::array<std::string_view, 2> systemLocales{code};
  std::string_view supportCode = code;  // of the support desk
  bool hasUnbrokenTitles = false;  // keeps short titles on one line instead of breaking them within a word
};

/// All languages, in the order in which players choose from them.
std::span<const LanguageInfo> Languages();

/// English for None and for unknown values.
const LanguageInfo& InfoOf(VimoLanguage language);

}  // namespace Viza
