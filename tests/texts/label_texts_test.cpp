#include "texts/label_texts.h"

#include "engine/draw/label.h"
#include "fixtures/one_world.h"
#include "texts/text_table.h"

namespace Viza {
namespace {

class LabelTexts : public OneWorld {};

TEST_F(LabelTexts, FollowTheLanguage) {
  ApplyLanguage(VimoLanguage::Korean);
  EXPECT_EQ(Language(), "ko") << "this language chooses the fonts";
  EXPECT_EQ(LabelText::FromKey("confirm").GetDisplayedText(),
            TextTableOf(VimoLanguage::Korean)[static_cast<std::size_t>(TextKey::confirm)]);
  EXPECT_EQ(LabelText::FromKey("noSuchKey").GetDisplayedText(), "@noSuchKey");
}

}  // namespace
}  // namespace Viza
