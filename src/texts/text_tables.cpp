#include "texts/text_table.h"

namespace Viza {
namespace {

struct Row {
  TextKey key;
  std::string_view text;
};

/// Stops the build when a table lacks a row, or holds one twice or in the wrong place; the compiler names it.
template <TextKey expected, TextKey found>
constexpr void RequireRow() {
  static_assert(expected == found, "this table has a missing, doubled or misplaced row");
}

template <const auto& rows>
consteval TextTable TableOf() {
  constexpr std::size_t kFirstWrong = [] {
    std::size_t i = 0;
    while (i < std::size(rows) && i < kTextKeyCount && rows[i].key == static_cast<TextKey>(i)) ++i;
    return i;
  }();
  constexpr bool kIsAtEnd = kFirstWrong == std::size(rows);
  if constexpr (!kIsAtEnd || kFirstWrong < kTextKeyCount)
    RequireRow<static_cast<TextKey>(kFirstWrong), kIsAtEnd ? TextKey::End : rows[kFirstWrong].key>();
  TextTable table;
  for (std::size_t i = 0; i < kFirstWrong; ++i) table[i] = rows[i].text;
  return table;
}

}  // namespace

const std::string_view kTextKeyNames[] = {
#define KEY(name) #name,
#define INNER(name) #name,
#define VALUE(enumeration, value) #enumeration "_" #value,
#define FIELD(enumeration, value, field) #enumeration "_" #value "_" #field,
#include "texts/keys.inc"
};

#define ROW(key, text) {TextKey::key, text},

constexpr Row kEnglish[] = {
#include "texts/tables/en.inc"
};
constinit const TextTable kEnglishTexts = TableOf<kEnglish>();

constexpr Row kGerman[] = {
#include "texts/tables/de.inc"
};
constinit const TextTable kGermanTexts = TableOf<kGerman>();

constexpr Row kFrench[] = {
#include "texts/tables/fr.inc"
};
constinit const TextTable kFrenchTexts = TableOf<kFrench>();

constexpr Row kJapanese[] = {
#include "texts/tables/ja.inc"
};
constinit const TextTable kJapaneseTexts = TableOf<kJapanese>();

constexpr Row kKorean[] = {
#include "texts/tables/ko.inc"
};
constinit const TextTable kKoreanTexts = TableOf<kKorean>();

constexpr Row kSpanish[] = {
#include "texts/tables/es.inc"
};
constinit const TextTable kSpanishTexts = TableOf<kSpanish>();

constexpr Row kPortuguese[] = {
#include "texts/tables/pt.inc"
};
constinit const TextTable kPortugueseTexts = TableOf<kPortuguese>();

constexpr Row kRussian[] = {
#include "texts/tables/ru.inc"
};
constinit const TextTable kRussianTexts = TableOf<kRussian>();

constexpr Row kSimplified[] = {
#include "texts/tables/zs.inc"
};
constinit const TextTable kSimplifiedTexts = TableOf<kSimplified>();

constexpr Row kTraditional[] = {
#include "texts/tables/zt.inc"
};
constinit const TextTable kTraditionalTexts = TableOf<kTraditional>();

const TextTable& TextTableOf(VimoLanguage language) {
  switch (language) {
    case VimoLanguage::German:
      return kGermanTexts;
    case VimoLanguage::French:
      return kFrenchTexts;
    case VimoLanguage::Japanese:
      return kJapaneseTexts;
    case VimoLanguage::Korean:
      return kKoreanTexts;
    case VimoLanguage::Spanish:
      return kSpanishTexts;
    case VimoLanguage::Portuguese:
      return kPortugueseTexts;
    case VimoLanguage::Russian:
      return kRussianTexts;
    case VimoLanguage::Simplified:
      return kSimplifiedTexts;
    case VimoLanguage::Traditional:
      return kTraditionalTexts;
    default:
      return kEnglishTexts;
  }
}

}  // namespace Viza
