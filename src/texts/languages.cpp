/*
 * Builds a table of texts for each language at compile time, and a list of language properties
 * that points to these tables. The rows of a table pass through TableOf, which checks their order
 * and puts each text at the index of its key. The lookup functions search kLanguages by language
 * and fall back to its first row. All data is constant, so the references and spans returned here
 * stay valid for the whole run. A new language needs its rows, its table and an entry in
 * kLanguages.
 */
#include "texts/languages.h"

#include <algorithm>

#include "texts/text_table.h"

namespace Viza {
namespace {

// One line of a table's source. The key serves only to check the position; the finished table
// keeps just the text, at the index that equals the key.
struct Row {
  TextKey key;
  std::string_view text;
};

/// Fails to compile if a table has a missing, doubled or misplaced row. The compiler's error names the key.
template <TextKey expected, TextKey found>
constexpr void RequireRow() {
  // The condition depends on the template parameters, so it is checked only when TableOf
  // instantiates this function with a pair of keys.
  static_assert(expected == found,
                "a row is missing, doubled or misplaced. The notes below name its key and the language");
}

// The rows are a template argument because their contents must be constants for the checks below.
// An ordinary function parameter couldn't be used in a static_assert or a constexpr variable.
template <const auto& rows>
consteval TextTable TableOf() {
  // The index of the first row that isn't at the place of its key, or the number of rows checked
  // if all are. If key 5 has no row, rows[5] holds key 6 and the result is 5.
  constexpr std::size_t kFirstWrongRow = [] {
    std::size_t i = 0;
    while (i < std::size(rows) && i < kTextKeyCount && rows[i].key == static_cast<TextKey>(i)) ++i;
    return i;
  }();
  constexpr bool kIsAtEnd = kFirstWrongRow == std::size(rows);
  // A correct table ends exactly where the keys end. One that stops early has kIsAtEnd set but too
  // few rows, and one with a surplus row has kIsAtEnd unset. TextKey::End stands for the absent
  // row in the first case, since reading past the end of the rows isn't a constant expression.
  if constexpr (!kIsAtEnd || kFirstWrongRow < kTextKeyCount)
    RequireRow<static_cast<TextKey>(kFirstWrongRow), kIsAtEnd ? TextKey::End : rows[kFirstWrongRow].key>();
  TextTable table;
  // In a build that compiles, kFirstWrongRow equals kTextKeyCount here, so the loop fills the
  // entry of every key.
  for (std::size_t i = 0; i < kFirstWrongRow; ++i) table[i] = rows[i].text;
  return table;
}

}  // namespace

// FindText casts an index into this array to a TextKey, so the names must keep the order of the
// enum. VALUE and FIELD join their parts with underscores: VALUE(Rarity, Epic) gives
// "Rarity_Epic".
const std::string_view kTextKeyNames[] = {
#define KEY(name) #name,
#define INNER(name) #name,
#define VALUE(enumeration, value) #enumeration "_" #value,
#define FIELD(enumeration, value, field) #enumeration "_" #value "_" #field,
#include "texts/keys.inc"
};

// Must stay defined until the last table below is included, as each of them is made of these rows.
#define ROW(key, text) {TextKey::key, text},

constexpr Row kEnglishRows[] = {
#include "texts/tables/en.inc"
};
// constinit guarantees that the table is filled at compile time, so even code that runs before
// main can read it. The same goes for the other tables.
constinit const TextTable kEnglishTexts = TableOf<kEnglishRows>();

constexpr Row kGermanRows[] = {
#include "texts/tables/de.inc"
};
constinit const TextTable kGermanTexts = TableOf<kGermanRows>();

constexpr Row kFrenchRows[] = {
#include "texts/tables/fr.inc"
};
constinit const TextTable kFrenchTexts = TableOf<kFrenchRows>();

constexpr Row kJapaneseRows[] = {
#include "texts/tables/ja.inc"
};
constinit const TextTable kJapaneseTexts = TableOf<kJapaneseRows>();

constexpr Row kKoreanRows[] = {
#include "texts/tables/ko.inc"
};
constinit const TextTable kKoreanTexts = TableOf<kKoreanRows>();

constexpr Row kSpanishRows[] = {
#include "texts/tables/es.inc"
};
constinit const TextTable kSpanishTexts = TableOf<kSpanishRows>();

constexpr Row kPortugueseRows[] = {
#include "texts/tables/pt.inc"
};
constinit const TextTable kPortugueseTexts = TableOf<kPortugueseRows>();

constexpr Row kRussianRows[] = {
#include "texts/tables/ru.inc"
};
constinit const TextTable kRussianTexts = TableOf<kRussianRows>();

constexpr Row kSimplifiedChineseRows[] = {
#include "texts/tables/zs.inc"
};
constinit const TextTable kSimplifiedChineseTexts = TableOf<kSimplifiedChineseRows>();

constexpr Row kTraditionalChineseRows[] = {
#include "texts/tables/zt.inc"
};
constinit const TextTable kTraditionalChineseTexts = TableOf<kTraditionalChineseRows>();

#pragma GCC diagnostic push
#pragma GCC diagnostic error "-Wmissing-field-initializers"  // reports rows with missing fields
// English must stay first, because GetLanguageInfo falls back to kLanguages[0]. Rows without "ddd"
// in their datePattern leave `days` empty, and those with "M" instead of "MMM" leave `months`
// empty, so a new pattern may need names too. Both Chinese rows set systemLocales because their
// codes, such as "zh-cn", never equal a system locale such as "zh_CN".
constexpr LanguageInfo kLanguages[] = {
    {.language = VimoLanguage::English,
     .texts = &kEnglishTexts,
     .name = TextKey::langEnglish,
     .code = "en",
     .locale = "en-US",
     .flag = "us",
     .datePattern = "ddd, d MMM HH:mm 'GMT'",
     .startDatePrefix = "Start: ",
     .endDatePrefix = "End: ",
     .days = {"Sun", "Mon", "Tue", "Wed", "Thu", "Fri", "Sat"},
     .months = {"Jan", "Feb", "Mar", "Apr", "May", "Jun", "Jul", "Aug", "Sep", "Oct", "Nov", "Dec"},
     .appleSignIn = "Sign in with Apple",
     .appleSignOut = "Sign Out"},
    {.language = VimoLanguage::German,
     .texts = &kGermanTexts,
     .name = TextKey::langGerman,
     .code = "de",
     .locale = "de-DE",
     .flag = "de",
     .datePattern = "ddd, d. MMM HH:mm 'GMT'",
     .startDatePrefix = "Anfang: ",
     .endDatePrefix = "Ende: ",
     .days = {"So", "Mo", "Di", "Mi", "Do", "Fr", "Sa"},
     .months = {"Jan", "Feb", "Mär", "Apr", "Mai", "Jun", "Jul", "Aug", "Sep", "Okt", "Nov", "Dez"},
     .appleSignIn = "Mit Apple anmelden",
     .appleSignOut = "Ausloggen"},
    {.language = VimoLanguage::French,
     .texts = &kFrenchTexts,
     .name = TextKey::langFrench,
     .code = "fr",
     .locale = "fr-FR",
     .flag = "fr",
     .datePattern = "ddd, d MMM HH:mm 'GMT'",
     .startDatePrefix = "Début: ",
     .endDatePrefix = "Fin: ",
     .days = {"dim.", "lun.", "mar.", "mer.", "jeu.", "ven.", "sam."},
     .months = {"janv.", "févr.", "mars", "avr.", "mai", "juin", "juil.", "août", "sept.", "oct.", "nov.",
                "déc."},
     .appleSignIn = "Connexion avec Apple",
     .appleSignOut = "Déconnexion"},
    {.language = VimoLanguage::Spanish,
     .texts = &kSpanishTexts,
     .name = TextKey::langSpanish,
     .code = "es",
     .locale = "es-ES",
     .flag = "es",
     .datePattern = "ddd, d MMM HH:mm 'GMT'",
     .startDatePrefix = "Comienzo: ",
     .endDatePrefix = "Final: ",
     .days = {"dom", "lun", "mar", "mié", "jue", "vie", "sáb"},
     .months = {"ene", "feb", "mar", "abr", "may", "jun", "jul", "ago", "sep", "oct", "nov", "dic"},
     .appleSignIn = "Iniciar sesión con Apple",
     .appleSignOut = "Desconectar"},
    {.language = VimoLanguage::Portuguese,
     .texts = &kPortugueseTexts,
     .name = TextKey::langPortuguese,
     .code = "pt",
     .locale = "pt-PT",
     .flag = "pt",
     .datePattern = "ddd, d MMM HH:mm 'GMT'",
     .startDatePrefix = "Início: ",
     .endDatePrefix = "Fim: ",
     .days = {"dom", "seg", "ter", "qua", "qui", "sex", "sáb"},
     .months = {"jan", "fev", "mar", "abr", "mai", "jun", "jul", "ago", "set", "out", "nov", "dez"},
     .appleSignIn = "Iniciar sessão com a Apple",
     .appleSignOut = "Sair"},
    {.language = VimoLanguage::Russian,
     .texts = &kRussianTexts,
     .name = TextKey::langRussian,
     .code = "ru",
     .locale = "ru-RU",
     .flag = "ru",
     .datePattern = "d MMM HH:mm по Гринвичу",
     .startDatePrefix = "Начало: ",
     .endDatePrefix = "Конец: ",
     .days = {},
     .months = {"янв", "фев", "мар", "апр", "мая", "июн", "июл", "авг", "сен", "окт", "ноя", "дек"},
     .appleSignIn = "Вход с Apple",
     .appleSignOut = "Выход"},
    {.language = VimoLanguage::Simplified,
     .texts = &kSimplifiedChineseTexts,
     .name = TextKey::langSimplified,
     .code = "zh-cn",
     .locale = "zh-CN",
     .flag = "cn",
     .datePattern = "M月 d日 HH:mm 'GMT'",
     .startDatePrefix = "开始：",
     .endDatePrefix = "结束：",
     .days = {},
     .months = {},
     .appleSignIn = "通过Apple登录",
     .appleSignOut = "登出",
     .systemLocales = {"zh_CN", "zh_SG"},
     .supportCode = "zh",
     .hasUnbrokenTitles = true},
    {.language = VimoLanguage::Traditional,
     .texts = &kTraditionalChineseTexts,
     .name = TextKey::langTraditional,
     .code = "zh-tw",
     .locale = "zh-TW",
     .flag = "tw",
     .datePattern = "M月 d日 HH:mm 'GMT'",
     .startDatePrefix = "開始：",
     .endDatePrefix = "結束：",
     .days = {},
     .months = {},
     .appleSignIn = "使用Apple登入",
     .appleSignOut = "登出",
     .systemLocales = {"zh_TW", "zh_HK"},
     .supportCode = "zh-hant",
     .hasUnbrokenTitles = true},
    {.language = VimoLanguage::Korean,
     .texts = &kKoreanTexts,
     .name = TextKey::langKorean,
     .code = "ko",
     .locale = "ko-KR",
     .flag = "kr",
     .datePattern = "MMM d일 HH:mm 'GMT'",
     .startDatePrefix = "시작: ",
     .endDatePrefix = "종료: ",
     .days = {},
     .months = {"1월", "2월", "3월", "4월", "5월", "6월", "7월", "8월", "9월", "10월", "11월", "12월"},
     .appleSignIn = "Apple로 로그인",
     .appleSignOut = "로그아웃",
     .hasUnbrokenTitles = true},
    {.language = VimoLanguage::Japanese,
     .texts = &kJapaneseTexts,
     .name = TextKey::langJapanese,
     .code = "ja",
     .locale = "ja-JP",
     .flag = "jp",
     .datePattern = "M月 d日 HH:mm 'GMT'",
     .startDatePrefix = "開始：",
     .endDatePrefix = "終了：",
     .days = {},
     .months = {},
     .appleSignIn = "Appleでサインイン",
     .appleSignOut = "サインアウト",
     .hasUnbrokenTitles = true},
};
#pragma GCC diagnostic pop

// Skips None, which has no row on purpose. Only the first missing language is returned, so if two
// are missing, the second is reported once the first has its row.
static constexpr VimoLanguage FindMissingLanguage() {
  for (const auto& [language, name] : kValues<VimoLanguage>)
    if (language != VimoLanguage::None && !std::ranges::count(kLanguages, language, &LanguageInfo::language))
      return language;
  return VimoLanguage::None;
}
/// Fails to compile if a language has no row in kLanguages. The compiler's error names the language.
template <VimoLanguage missing>
constexpr void RequireLanguage() {
  static_assert(missing == VimoLanguage::None, "this language has no row in kLanguages");
}
// Nothing calls RequireLanguage, so this explicit instantiation is what makes the compiler check
// its static_assert.
template void RequireLanguage<FindMissingLanguage()>();

std::span<const LanguageInfo> Languages() { return kLanguages; }

const LanguageInfo& GetLanguageInfo(VimoLanguage language) {
  // Yields a pointer to the matching row, or the end of the array for None and unknown values.
  const auto* found = std::ranges::find(kLanguages, language, &LanguageInfo::language);
  return found != std::end(kLanguages) ? *found : kLanguages[0];  // English
}

// Needs no null check: every row sets `texts`, and GetLanguageInfo returns a row for any value.
const TextTable& TextTableOf(VimoLanguage language) { return *GetLanguageInfo(language).texts; }

}  // namespace Viza
