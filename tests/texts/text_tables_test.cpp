#include <gtest/gtest.h>

#include <set>

#include "engine/draw/rich_text.h"
#include "engine/format.h"
#include "texts/text_table.h"

namespace Viza {
namespace {

/// Returns all parts of the text from `open` to `close`, such as {0}, <b> or [0].
std::multiset<std::string_view> FindBracketedParts(std::string_view text, char open, char close) {
  std::multiset<std::string_view> found;
  for (std::size_t at = text.find(open); at != text.npos; at = text.find(open, at + 1))
    found.insert(text.substr(at, text.find(close, at) - at + 1));
  return found;
}

// These texts have different placeholders or tags in some languages.
const std::set kTextsWithOwnPlaceholders{TextKey::rankOrdinal, TextKey::leaderboardRank};
const std::set kTextsWithOwnTags{TextKey::fireIntervalText, TextKey::popupMatchingSearching,
                                 TextKey::popupMatchingEstimatedTime, TextKey::upgradeQuickText,
                                 TextKey::VizaType_Magnet_desc};

TEST(TextTablesTest, TranslationsKeepPlaceholdersAndTags) {
  for (const auto& [language, name] : kValues<VimoLanguage>) {
    const TextTable& table = TextTableOf(language);
    for (std::size_t i = 0; i < kTextKeyCount; ++i) {
      SCOPED_TRACE(std::string(name) + " " + std::string(kTextKeyNames[i]));
      const std::string_view text = table[i];
      const std::string_view english = kEnglishTexts[i];
      const auto key = static_cast<TextKey>(i);
      if (!kTextsWithOwnPlaceholders.contains(key))
        EXPECT_EQ(FindBracketedParts(text, '{', '}'), FindBracketedParts(english, '{', '}'));
      if (!kTextsWithOwnTags.contains(key))
        EXPECT_EQ(FindBracketedParts(text, '<', '>'), FindBracketedParts(english, '<', '>'));
      EXPECT_EQ(FindBracketedParts(text, '[', ']'), FindBracketedParts(english, '[', ']'));
      EXPECT_EQ(Format(text, 1, 2, 3).find_first_of("{}"), std::string::npos);
      for (const TextRun& run : ReadRichText(text, 40))
        EXPECT_EQ(run.text.find_first_of(U"<>"), std::u32string::npos) << "a tag must not appear as text";
    }
  }
}

TEST(TextTablesTest, LabelsThatNeverWrapHoldOneLine) {
  using enum VimoLanguage;
  for (const VimoLanguage language : {Korean, Simplified, Traditional, Japanese}) {
    const TextTable& table = TextTableOf(language);
    for (const TextKey key :
         {TextKey::battleButtonText, TextKey::seasonSeasonPass, TextKey::seasonPopupSeasonEndsIn,
          TextKey::leaderboardGlobalLabel, TextKey::leaderboardLocalLabel})
      EXPECT_EQ(table[static_cast<std::size_t>(key)].find('\n'), std::string_view::npos) << NameOf(language);
  }
}

}  // namespace
}  // namespace Viza
