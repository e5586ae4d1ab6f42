#include "texts/label_texts.h"

#include "engine/draw/label.h"
#include "texts/text_table.h"
#include "worlds/one_world.h"

namespace Viza {
namespace {

class LabelTexts : public OneWorld {};

TEST_F(LabelTexts, FollowTheLanguage) {
  ShowLanguage(VimoLanguage::Korean);
  EXPECT_EQ(Language(), "ko") << "this language chooses the fonts";
  EXPECT_EQ(LabelText::Key("confirm").Shown(),
            TextTableOf(VimoLanguage::Korean)[static_cast<std::size_t>(TextKey::confirm)]);
  EXPECT_EQ(LabelText::Key("noSuchKey").Shown(), "@noSuchKey");
}

}  // namespace
}  // namespace Viza
