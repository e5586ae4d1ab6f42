/*
 * Switches the player's language and checks spacing and wrapping on two labels: one made before
 * the first switch, one made after each.
 */
#include "engine/draw/label.h"
#include "fixtures/one_world.h"
#include "texts/localization_manager.h"

namespace Viza {
namespace {

TEST_F(OneWorld, SpacingAndWrappingFollowTheLanguage) {
  AddTemplate("Word", R"x(<Label character-spacing="-3"><Add component="LanguageLayout" korean-spacing="8"
                                                            no-wrap-in-cjk="true"/></Label>)x");
  const struct {
    VimoLanguage language;
    float spacing;
    bool wraps;
  } cases[] = {{VimoLanguage::Korean, 8, false},
               {VimoLanguage::Japanese, -3, false},
               {VimoLanguage::German, -3, true}};
  const Label& before = *Instantiate("Word").Get<Label>();
  // The order matters for `before`: Korean sets its spacing to 8, so Japanese has to bring back
  // the -3 of the template, and German has to turn the wrapping on again.
  for (const auto& [language, spacing, wraps] : cases) {
    LocalizationManager::playerLanguage.Get() = language;
    const Label& fresh = *Instantiate("Word").Get<Label>();
    RunFrames();
    for (const Label* word : {&fresh, &before}) {
      EXPECT_EQ(word->characterSpacing, spacing) << NameOf(language);
      EXPECT_EQ(word->wrap, wraps) << NameOf(language);
    }
  }
}

}  // namespace
}  // namespace Viza
