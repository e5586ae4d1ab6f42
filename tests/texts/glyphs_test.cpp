#include <set>

#include "engine/draw/text_layout.h"
#include "fixtures/one_world.h"
#include "texts/label_texts.h"
#include "texts/text_table.h"

namespace Viza {
namespace {

class Glyphs : public OneWorld {};

TEST_F(Glyphs, ExistForEveryCharacterOfEveryLanguage) {
  for (const auto& [language, name] : kValues<VimoLanguage>) {
    ApplyLanguage(language);
    for (const auto& [weight, weightName] : kValues<FontWeight>) {
      std::string all;
      for (const std::string_view text : TextTableOf(language)) all += text;
      std::set<char32_t> missing;
      for (const PlacedGlyph& glyph : LayOutText({.text = all, .fontSize = 40, .weight = weight}).glyphs)
        if (glyph.glyphIndex == 0 && glyph.character != '\n') missing.insert(glyph.character);
      EXPECT_EQ(missing, std::set<char32_t>()) << name << ", " << weightName;
    }
  }
}

TEST_F(Glyphs, ExistForNamesInOtherScripts) {
  for (const char* name : {"สมชาย", "محمد", "דוד", "अर्जुन", "তানিয়া", "ნინო", "👑🔥", "👩‍🚀"})
    for (const PlacedGlyph& glyph : LayOutText({.text = name, .fontSize = 40}).glyphs)
      EXPECT_NE(glyph.glyphIndex, 0u) << name;
}

TEST_F(Glyphs, SupportRightToLeftText) {
  const auto shown = [](const char* text, float width = 0) {
    std::u32string all;
    const TextLayout layout = LayOutText({.text = text, .fontSize = 40, .width = width});
    for (const TextLayout::Line& line : layout.lines) {
      for (std::size_t i = line.first; i < line.end; ++i) all += layout.glyphs[i].character;
      all += U'|';
    }
    return all;
  };
  EXPECT_EQ(shown("Ann: אב גד, 12 הו ok"), U"Ann: וה 12 ,דג בא ok|");
  EXPECT_EQ(shown("אבג דהו", 90), U"גבא |והד|") << "the first word should be on the first line";
}

}  // namespace
}  // namespace Viza
