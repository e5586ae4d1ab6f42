#include <set>

#include "engine/draw/text_layout.h"
#include "texts/label_texts.h"
#include "texts/text_table.h"
#include "worlds/one_world.h"

namespace Viza {
namespace {

class Glyphs : public OneWorld {};

TEST_F(Glyphs, ExistForEveryCharacterOfEveryLanguage) {
  for (const auto& [language, name] : kValues<VimoLanguage>) {
    ShowLanguage(language);
    for (const auto& [weight, weightName] : kValues<FontWeight>) {
      std::string all;
      for (const std::string_view text : TextTableOf(language)) all += text;
      std::set<char32_t> missing;
      for (const PlacedGlyph& glyph : LayOutText({.text = all, .fontSize = 40, .weight = weight}).glyphs)
        if (glyph.glyph == 0 && glyph.character != '\n') missing.insert(glyph.character);
      EXPECT_EQ(missing, std::set<char32_t>()) << name << ", " << weightName;
    }
  }
}

}  // namespace
}  // namespace Viza
