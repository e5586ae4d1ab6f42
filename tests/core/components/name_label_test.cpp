#include "core/components/name_label.h"

#include "engine/device/screen.h"
#include "engine/draw/snapshot.h"
#include "fixtures/one_scene.h"

namespace Viza {
namespace {

class NameLabelTest : public OneScene {
 protected:
  /// Returns how far the drawn name reaches from the middle of its label, in pixels to the left or right.
  int DrawnHalfWidth(const char* name) {
    label.text = name;
    RunFrames();
    const Bitmap seen = DrawSnapshot();
    int reach = 0;
    for (int i = 0; i < seen.width * seen.height; ++i)
      if ((seen.pixels[static_cast<std::size_t>(i)] & 0xFF) > 0x80)
        reach = std::max(reach, std::abs(i % seen.width - seen.width / 2));
    EXPECT_EQ(label.text, name) << "the text of the label must stay complete";
    return reach;
  }
  NameLabel& label = Scene().Object().Find("Canvas")->AddChild("Name").Add<NameLabel>();
};

TEST_F(NameLabelTest, FitIntoTheirLabel) {
  SetScreenSize({540, 960});  // one pixel is two canvas units
  label.Object().SetSize({300, 60});
  for (const char* name : {"WWWWWWWWWWWWWWWWWWWW", "대한민국만세우리나라만세만세", "Donaudampfschifffahrt"}) {
    const int reach = DrawnHalfWidth(name);
    EXPECT_LE(reach, 75) << name;
    EXPECT_GT(reach, 60) << name;
  }
  EXPECT_LT(DrawnHalfWidth("Mira"), 30);
}

}  // namespace
}  // namespace Viza
