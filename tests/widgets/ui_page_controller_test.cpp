#include "widgets/ui_page_controller.h"

#include "fixtures/one_world.h"

namespace Viza {
namespace {

class PagedViews : public OneWorld {
 protected:
  PagedViews() {
    AddTemplate("Page", R"x(
      <Canvas><Object component="UIPageController">
        <UITargetFollowerAsAnchor ref="targetFollower" name="Pages" size="300 100">
          <Object ref="pages" at="-100 0"/><Object ref="pages"/><Object ref="pages" at="100 0"/>
        </UITargetFollowerAsAnchor>
        <Button ref="leftArrow" size="50 50" at="-200 0" on-click="OnLeft"/>
        <Button ref="rightArrow" size="50 50" at="200 0" on-click="OnRight"/>
      </Object></Canvas>)x");
    view = Instantiate("Page").GetHereOrBelow<UIPageController>();
    row = view->Object().Find("Pages");
  }
  /// Returns the visible arrows and the number of the page in the middle, such as "< 1 >".
  std::string ShownPageAndArrows() {
    RunFrames(100);
    const auto& parts = view->Object().Children();
    return std::string(parts[1]->IsSelfActive() ? "< " : "") +
           std::to_string(std::lround(1 - row->LocalPosition().x / 100)) +
           (parts[2]->IsSelfActive() ? " >" : "");
  }
  UIPageController* view;
  SceneObject* row;
};

TEST_F(PagedViews, StopAtTheLastUsedPage) {
  EXPECT_EQ(ShownPageAndArrows(), "0 >");
  Tap(*view->Object().Children()[2]);
  EXPECT_EQ(ShownPageAndArrows(), "< 1 >");
  view->SetTarget(5);
  EXPECT_EQ(ShownPageAndArrows(), "< 2");
  row->Children()[2]->SetActive(false);
  view->Refresh();
  EXPECT_EQ(ShownPageAndArrows(), "< 1");
  for (SceneObject* page : row->Children()) page->SetActive(false);
  view->Refresh();
  EXPECT_EQ(ShownPageAndArrows(), "1") << "without active pages, the view should stay where it is";
}

}  // namespace
}  // namespace Viza
