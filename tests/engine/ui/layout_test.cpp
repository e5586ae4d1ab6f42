/*
 * Builds small trees from XML and checks where groups and fitters put the objects and how large
 * they make them. Each test instantiates a template, lets the layout run through RebuildLayout or
 * whole frames, and then reads the result. Boxes are measured from the parent's lower left corner
 * with y pointing up, so the first child of a column has the largest y.
 */
#include "engine/ui/layout.h"

#include "fixtures/one_world.h"

namespace Engine {
namespace {

class Layout : public OneWorld {
 protected:
  SceneObject& CreateFromTemplate(const char* xml) {
    AddTemplate("Page", xml);
    return Instantiate("Page");
  }
  /// Returns the object's size, and the position of its lower left corner relative to that of its parent.
  static Box BoxInParent(const SceneObject& object) {
    // Each box is relative to its own object's origin, so adding the child's corner and
    // subtracting the parent's cancels out both pivots. The object must have a parent.
    const Box own = object.LocalBox(), parent = object.Parent()->LocalBox();
    const Vec2 at = object.LocalPosition();
    return {at.x + own.x - parent.x, at.y + own.y - parent.y, own.width, own.height};
  }
};

TEST_F(Layout, ColumnsPlaceActiveChildrenBelowEachOther) {
  SceneObject& column = CreateFromTemplate(R"x(
      <VerticalGroup size="400 600" padding="10 20 30 40" spacing="5" alignment="top-left">
        <Object name="a" size="100 50"/>
        <Object name="hidden" size="100 500" active="false"/>
        <Object name="b" size="200 70" anchor="bottom-right" pivot="top-left"/>
      </VerticalGroup>)x");
  RebuildLayout(column);
  // The fourth padding value is the top one: 600 - 40 - 50 = 510. The next row ends 5 lower, at
  // 505, and 505 - 70 = 435, so the hidden child takes neither height nor spacing.
  EXPECT_EQ(BoxInParent(*column.Find("a")), (Box{10, 510, 100, 50}));
  EXPECT_EQ(BoxInParent(*column.Find("b")), (Box{10, 435, 200, 70}));

  auto& group = *column.Get<VerticalGroup>();
  group.alignment = {1, 0.5f};
  group.padding = {};
  RunFrames();
  // The rows need 50 + 5 + 70 = 125, which leaves (600 - 125) / 2 = 237.5 below b.
  EXPECT_EQ(BoxInParent(*column.Find("b")), (Box{200, 237.5f, 200, 70}));
}

TEST_F(Layout, KeepsMovedObjectsInPlaceUntilTheLayoutChanges) {
  SceneObject& row = CreateFromTemplate(R"x(<HorizontalGroup size="400 100"><Object name="a" size="100 50"/>
                                <Object name="b" size="100 50"/></HorizontalGroup>)x");
  RunFrames();
  SceneObject& a = *row.Find("a");
  EXPECT_EQ(BoxInParent(a).x, 100);
  a.SetLocalPosition({0, 300});
  RunFrames();
  EXPECT_EQ(a.LocalPosition(), (Vec2{0, 300}));
  row.Find("b")->SetActive(false);
  RunFrames();
  // Hiding b causes a new layout, which centres a alone at (400 - 100) / 2 = 150 and overwrites
  // the position set by hand.
  EXPECT_EQ(BoxInParent(a), (Box{150, 25, 100, 50}));
}

TEST_F(Layout, GrowingColumnsAreCorrectInTheFirstFrame) {
  SceneObject& column = CreateFromTemplate(R"x(
      <VerticalGroup size="400 0" pivot="top" spacing="5"><Add component="ContentFitter" fits-width="false"/>
        <Object name="a" size="100 50"/><Object name="b" size="100 70"/></VerticalGroup>)x");
  RunFrames();
  // The column must already have grown from 0 to 50 + 5 + 70 = 125 when a is placed at 125 - 50 =
  // 75.
  EXPECT_EQ(BoxInParent(*column.Find("a")), (Box{150, 75, 100, 50}));
  column.Find("b")->SetActive(false);
  RunFrames();
  EXPECT_EQ(BoxInParent(*column.Find("a")), (Box{150, 0, 100, 50}));
}

TEST_F(Layout, OneRebuildFitsSeveralLevelsOfContent) {
  SceneObject& page = CreateFromTemplate(R"x(
      <VerticalGroup size="500 10" fills-width="true" padding="20 20 20 20" spacing="10">
        <Add component="ContentFitter" fits-width="false"/>
        <Label name="text" font-size="40" text="A text that needs more than a single line here, and another one">
          <Add component="ContentFitter" fits-width="false"/>
        </Label>
        <GridGroup name="grid" size="1 1" cell-size="100 80" spacing="20 10">
          <Add component="ContentFitter" fits-width="false"/>
          <Object/><Object/><Object/><Object/><Object name="fifth"/>
        </GridGroup>
      </VerticalGroup>)x");
  // Widths have to be settled before heights: the text's height depends on where it wraps, the
  // grid's on how many cells fit in a line, and the page's on both.
  RebuildLayout(page);
  const Box text = BoxInParent(*page.Find("text")), grid = BoxInParent(*page.Find("grid"));
  EXPECT_EQ(text.width, 460);
  EXPECT_GT(text.height, 2 * 40) << "the text should wrap at the column's width";
  EXPECT_EQ(grid, (Box{20, 20, 460, 170})) << "four cells fit, so the fifth should begin a row";
  EXPECT_EQ(BoxInParent(*page.Find("grid/fifth")), (Box{0, 0, 100, 80}));
  EXPECT_FLOAT_EQ(page.Size().y, 20 + text.height + 10 + 170 + 20);
}

TEST_F(Layout, FittersKeepTheAspectRatio) {
  SceneObject& page = CreateFromTemplate(R"x(<Object size="400 300"><Object name="a" size="100 10">
      <Add component="AspectRatioFitter" aspect-ratio="2"/></Object></Object>)x");
  SceneObject& object = *page.Find("a");
  // The order matters, since each case starts with the size left by the one before:
  // HeightControlsWidth gets its 100 from the height of 50 set just before, not from the original
  // 10.
  const std::pair<AspectMode, Vec2> cases[] = {{AspectMode::None, {100, 10}},
                                               {AspectMode::WidthControlsHeight, {100, 50}},
                                               {AspectMode::HeightControlsWidth, {100, 50}},
                                               {AspectMode::FitInParent, {400, 200}},
                                               {AspectMode::EnvelopeParent, {600, 300}}};
  for (const auto& [mode, size] : cases) {
    object.Get<AspectRatioFitter>()->aspectMode = mode;
    RunFrames();
    EXPECT_EQ(object.Size(), size) << static_cast<int>(mode);
  }
}

}  // namespace
}  // namespace Engine
