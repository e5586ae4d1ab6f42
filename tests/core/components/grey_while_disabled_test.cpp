/*
 * Disables and re-enables a button and watches the colour of the label inside it, with a frame
 * after each change so that the component can react.
 */
#include "core/components/grey_while_disabled.h"

#include "engine/draw/label.h"
#include "engine/ui/button.h"
#include "fixtures/one_world.h"

namespace Viza {
namespace {

TEST_F(OneWorld, ContentOfDisabledButtonsIsGrey) {
  AddTemplate(
      "Page",
      R"x(<Canvas><Button size="100 100"><Label colour="#FF0000"><Add component="GreyWhileDisabled"/></Label>
                          </Button></Canvas>)x");
  const SceneObject& page = Instantiate("Page");
  auto* button = page.GetHereOrBelow<Button>();
  const auto* label = page.GetHereOrBelow<Label>();
  // A copy, not a reference: the label's own colour changes below, and the last check needs the
  // original.
  const Colour red = label->colour;
  RunFrames();
  EXPECT_EQ(label->colour, red);
  button->interactable = false;
  RunFrames();
  EXPECT_NE(label->colour, red);
  button->interactable = true;
  RunFrames();
  EXPECT_EQ(label->colour, red);
}

}  // namespace
}  // namespace Viza
