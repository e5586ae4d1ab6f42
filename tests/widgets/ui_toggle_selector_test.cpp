#include "widgets/ui_toggle_selector.h"

#include "fixtures/one_world.h"

namespace Viza {
namespace {

class ToggleSelectors : public OneWorld {
 protected:
  ToggleSelectors() {
    AddTemplate("Page", R"x(<Canvas><Use template="widgets/ToggleSelector"/></Canvas>)x");
    selector = Instantiate("Page").GetHereOrBelow<UIToggleSelector>();
    RunFrames();
  }
  /// Taps an arrow, and returns the text that is selected then.
  std::string CaptionAfterTap(int arrow) {
    Tap(*selector->Object().Children()[arrow]);
    return selector->Caption();
  }
  static constexpr int kLeftArrow = 1, kRightArrow = 3;
  UIToggleSelector* selector;
};

TEST_F(ToggleSelectors, StepThroughTheirTextsAndStopAtTheEnds) {
  EXPECT_EQ(CaptionAfterTap(kRightArrow), "");
  selector->SetData({"open", "invited", "closed"}, 1);
  EXPECT_EQ(CaptionAfterTap(kRightArrow), "closed");
  EXPECT_EQ(CaptionAfterTap(kRightArrow), "closed");
  EXPECT_EQ(CaptionAfterTap(kLeftArrow), "invited");
  EXPECT_EQ(CaptionAfterTap(kLeftArrow), "open");
  EXPECT_EQ(CaptionAfterTap(kLeftArrow), "open");
}

TEST_F(ToggleSelectors, SelectByIndexOrTextWithinTheRange) {
  EXPECT_EQ(selector->SetIndexFromValue("open"), 0);
  selector->SetData({"open", "invited", "closed"}, 7);
  EXPECT_EQ(selector->SelectedIndex(), 2);
  selector->SetData({});
  EXPECT_EQ(selector->Caption(), "closed");
  selector->SetIndex(-3);
  EXPECT_EQ(selector->SelectedIndex(), 0);
  EXPECT_EQ(selector->SetIndexFromValue("invited"), 1);
  EXPECT_EQ(selector->SetIndexFromValue("secret"), 0);
  EXPECT_EQ(selector->Caption(), "open");
}

}  // namespace
}  // namespace Viza
