/*
 * Connects text keys and language codes to the current language. ApplyLanguage selects the table
 * that FindText reads and makes FindText the source of label texts, so an unknown key shows as "@"
 * and its name.
 */
#include "texts/label_texts.h"

#include <unordered_map>

#include "engine/draw/text_source.h"
#include "texts/languages.h"
#include "texts/text_table.h"

namespace Viza {

// Compares the whole code: "zh-cn" is found, "zh" gives nullopt.
std::optional<VimoLanguage> LanguageOfCode(std::string_view code) {
  for (const LanguageInfo& info : Languages())
    if (info.code == code) return info.language;
  return std::nullopt;
}

std::optional<std::string_view> FindText(std::string_view key) {
  // Built once, on the first call. It holds keys instead of texts, so it stays valid when the
  // language changes.
  static const std::unordered_map<std::string_view, TextKey> keys = [] {
    std::unordered_map<std::string_view, TextKey> all;
    for (std::size_t i = 0; i < kTextKeyCount; ++i) all.emplace(kTextKeyNames[i], static_cast<TextKey>(i));
    return all;
  }();
  const auto found = keys.find(key);
  if (found == keys.end()) return std::nullopt;
  return Texts::Get(found->second);
}

void ApplyLanguage(VimoLanguage language) {
  Texts::SelectTable(language);
  SetTextSource({.findText =
                     [](std::string_view key) {
                       const auto text = FindText(key);
                       return text ? std::string(*text) : "@" + std::string(key);
                     },
                 .language = std::string(GetLanguageInfo(language).code)});
}

}  // namespace Viza
