#include "texts/label_texts.h"

#include <unordered_map>

#include "engine/draw/text_source.h"
#include "texts/text_table.h"

namespace Viza {

static constexpr std::pair<VimoLanguage, std::string_view> kCodes[] = {
    {VimoLanguage::English, "en"},        {VimoLanguage::Korean, "ko"},   {VimoLanguage::Simplified, "zh-cn"},
    {VimoLanguage::Traditional, "zh-tw"}, {VimoLanguage::Japanese, "ja"}, {VimoLanguage::German, "de"},
    {VimoLanguage::French, "fr"},         {VimoLanguage::Spanish, "es"},  {VimoLanguage::Portuguese, "pt"},
    {VimoLanguage::Russian, "ru"}};

std::string_view CodeOf(VimoLanguage language) {
  for (const auto& [one, code] : kCodes)
    if (one == language) return code;
  return "en";
}

std::optional<VimoLanguage> LanguageOfCode(std::string_view code) {
  for (const auto& [language, one] : kCodes)
    if (one == code) return language;
  return std::nullopt;
}

std::optional<std::string_view> FindText(std::string_view key) {
  static const std::unordered_map<std::string_view, TextKey> keys = [] {
    std::unordered_map<std::string_view, TextKey> all;
    for (std::size_t i = 0; i < kTextKeyCount; ++i) all.emplace(kTextKeyNames[i], static_cast<TextKey>(i));
    return all;
  }();
  const auto found = keys.find(key);
  if (found == keys.end()) return std::nullopt;
  return Texts::Get(found->second);
}

void ShowLanguage(VimoLanguage language) {
  Texts::Install(language);
  SetTextSource({.find =
                     [](std::string_view key) {
                       const auto text = FindText(key);
                       return text ? std::string(*text) : "@" + std::string(key);
                     },
                 .language = std::string(CodeOf(language))});
}

}  // namespace Viza
