#include <fontconfig/fontconfig.h>

#include <set>

#include "engine/draw/fonts.h"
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

TEST_F(Glyphs, NameThePackageOfAMissingFont) {
  EXPECT_EQ(FindMissingFontPackage("Русский 日本語 한국어"), "");
  FcConfig* installed = FcConfigReference(nullptr);
  FcConfigSetCurrent(FcConfigCreate());  // without fonts
  {
    World world;
    const World::Scope scope(world);
    SetLogSink([](LogLevel, std::string_view) {});
    EXPECT_EQ(FindMissingFontPackage("Русский"), "fonts-noto-core");
    EXPECT_EQ(FindMissingFontPackage("日本語"), "fonts-noto-cjk");
    EXPECT_EQ(LayOutText({.text = "Русский", .fontSize = 40}).lines.size(), 1u);
  }
  FcConfigSetCurrent(installed);
}

TEST_F(Glyphs, SupportRightToLeftText) {
  const std::vector<PlacedGlyph> brackets = LayOutText({.text = "()", .fontSize = 40}).glyphs;
  /// Returns what is drawn, from left to right.
  const auto shown = [&](StyledText text) {
    text.fontSize = 40;
    text.hasTags = true;
    std::u32string all;
    const TextLayout layout = LayOutText(text);
    for (const TextLayout::Line& line : layout.lines) {
      for (std::size_t i = line.first; i < line.end; ++i) {
        const PlacedGlyph& glyph = layout.glyphs[i];
        const bool isBracket = glyph.character == '(' || glyph.character == ')';
        all += !isBracket ? glyph.character : glyph.glyphIndex == brackets[0].glyphIndex ? U'(' : U')';
      }
      all += U'|';
    }
    return all;
  };
  EXPECT_EQ(shown({.text = "Ann: אב גד, 12 הו ok"}), U"Ann: וה 12 ,דג בא ok|");
  EXPECT_EQ(shown({.text = "אב 1,234 גד 12:30 הו 3.5 ז"}), U"ז 3.5 וה 12:30 דג 1,234 בא|");
  EXPECT_EQ(shown({.text = "در 12:30 و 1,234"}), U"1,234 و 12:30 رد|");
  EXPECT_EQ(shown({.text = "٣ + ٤"}), U"٤ + ٣|") << "Arabic digits also affect the order";
  EXPECT_EQ(shown({.text = "אב Tower (גד) 3.5!"}), U"בא Tower (דג) 3.5!|");
  EXPECT_EQ(shown({.text = "אב Tower 7 (גד)!", .isRightToLeft = true}), U"!(דג) Tower 7 בא|");
  EXPECT_EQ(shown({.text = "אב!\nגד"}), U"בא!|דג|") << "each paragraph should have an order of its own";
  EXPECT_EQ(shown({.text = "Tower 7!", .isRightToLeft = true}), U"!Tower 7|")
      << "this can be the visible part of a longer text";
  EXPECT_EQ(shown({.text = "אב<color=red> ג</color>ד 👩‍🚀 ה"}), U"ה 👩 דג בא|")
      << "the tag should not affect the order, and the emoji should stay one picture";
  EXPECT_EQ(shown({.text = "אבג דהו", .width = 90}), U"גבא |והד|")
      << "the first word should be on the first line";
  const TextLayout broken =
      LayOutText({.text = "אבג דהו", .isRightToLeft = true, .fontSize = 40, .width = 90});
  EXPECT_EQ(broken.glyphs[0].advance, 0) << "the space at the line's end should not shift the line";
  EXPECT_GT(LayOutText({.text = "אב ", .isRightToLeft = true, .fontSize = 40}).glyphs[0].advance, 0)
      << "a player who types a space should see the caret move";
}

}  // namespace
}  // namespace Viza
