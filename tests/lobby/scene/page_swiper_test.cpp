/*
 * Drives a page swiper with simulated input and checks where it settles, what it reports and where
 * the pages lie. The fixture builds the strip and the bar and records both callbacks of the swiper
 * in one list of strings. Input is queued for the next frame, so the tests run frames between the
 * events, and more of them until the pages rest.
 */
#include "lobby/scene/page_swiper.h"

#include "engine/draw/canvas.h"
#include "engine/format.h"
#include "engine/ui/button.h"
#include "engine/ui/touch_area.h"
#include "fixtures/one_world.h"
#include "lobby/scene/navi_bar.h"
#include "start/loader.h"

namespace Viza {
namespace {

/// Four pages and the navigation bar, in a window where a pixel is a canvas unit.
class LobbyPages : public OneWorld {
 protected:
  LobbyPages() {
    SetScreenSize({1080, 1920});
    Instantiate("loader");
    SceneObject& canvas = NewObject("Canvas");
    canvas.Add<Canvas>();
    SceneObject& strip = canvas.AddChild("Pages");
    strip.GetOrAddRect();
    strip.Add<TouchArea>();
    swiper = &strip.Add<PageSwiper>();
    // PageX relies on this order: the child at index 0 is page 1.
    for (int i = 0; i < 4; ++i) strip.AddChild("Page").GetOrAddRect();
    swiper->OnPageChanged = [this](PageType page) { events.emplace_back(NameOf(page)); };
    swiper->OnPageVisible = [this](PageType page, bool visible) {
      events.push_back(Format("{0} {1}", NameOf(page), visible ? "comes" : "goes"));
    };
    bar = Instantiate("lobby/NaviBar", &canvas).Get<NaviBar>();
    bar->panelHolder = swiper;
    RunFrames(2);
    // Drops whatever the setup frames reported, so that a test sees its own events alone.
    events.clear();
  }
  // Moves in four steps with a frame after each, so -200 passes through -50, -100 and -150. The 12
  // frames after the release let the pages come to rest.
  void Drag(float by) {
    const Vec2 from{540, 960};
    NextInput().MouseDown(from);
    RunFrames();
    for (int i = 1; i <= 4; ++i) {
      NextInput().MouseMove(from + Vec2{by * static_cast<float>(i) / 4, 0});
      RunFrames();
    }
    NextInput().MouseUp(from + Vec2{by, 0});
    RunFrames(12);
  }
  float PageX(int page) const {
    return swiper->Object().Child(static_cast<std::size_t>(page - 1))->WorldPosition().x;
  }

  PageSwiper* swiper;
  NaviBar* bar;
  std::vector<std::string> events;
};

/// The page changes if the pages were moved by at least 288 units, a fifth of SCREEN_WIDTH. Pages move 1.5
/// times as far as the finger, so this takes a drag of 192 units.
TEST_F(LobbyPages, ChangeAfterALongEnoughDrag) {
  // Each drag starts where the last one ended. -180 moves the pages by 270 units, which is too
  // little, and -200 by 300. There is no page after Guild for -400, 900 still goes back by just
  // one page, and 500 can't leave Shop, the first.
  const struct {
    float way;
    PageType page;
  } drags[] = {{-180, PageType::Battle}, {-200, PageType::Guild}, {-400, PageType::Guild},
               {200, PageType::Battle},  {900, PageType::Deck},   {200, PageType::Shop},
               {500, PageType::Shop}};
  for (const float width : {1080.0f, 3840.0f}) {
    SetScreenSize({width, 1920});
    swiper->GoToPage(PageType::Battle, true);
    for (const auto& [way, page] : drags) {
      Drag(way);
      EXPECT_EQ(swiper->CurrentPage(), page)
          << "after a drag by " << way << " in a window with a width of " << width;
      EXPECT_EQ(PageX(static_cast<int>(page)), 0) << "the page should rest exactly in the middle";
    }
  }
}

TEST_F(LobbyPages, ReportWhichPagesBecomeVisible) {
  swiper->GoToPage(PageType::Shop, false);
  EXPECT_EQ(events, std::vector<std::string>{"Shop"})
      << "the new page should be reported before anything moves";
  RunFrames(12);
  // The way from Battle to Shop crosses Deck, which therefore comes and goes. Sorting makes the
  // order of these reports irrelevant.
  std::ranges::sort(events);
  EXPECT_EQ(events,
            (std::vector<std::string>{"Battle goes", "Deck comes", "Deck goes", "Shop", "Shop comes"}));
  events.clear();
  swiper->GoToPage(PageType::Shop, false);
  swiper->GoToPage(PageType::Leaderboard, true);
  EXPECT_EQ(events, std::vector<std::string>())
      << "neither the current page nor a missing one should be reported";
}

/// While the pages are locked, the current page must not change, even if the player was already dragging when
/// they were locked.
TEST_F(LobbyPages, StayWhereTheyAreWhileLocked) {
  NextInput().MouseDown({540, 960});
  RunFrames();
  // These 340 units move the pages by 510, enough to change the page if the release weren't
  // locked.
  NextInput().MouseMove({200, 960});
  RunFrames();
  swiper->lockSwipe = true;
  NextInput().MouseUp({200, 960});
  RunFrames(12);
  Drag(-500);
  swiper->GoToPage(PageType::Shop, true);
  EXPECT_EQ(PageX(3), 0);
  EXPECT_EQ(swiper->CurrentPage(), PageType::Battle);
}

TEST_F(LobbyPages, StayCentredInWindowsOfAnySize) {
  for (const Vec2 window : {Vec2{1080, 2400}, {1081, 1733}, {1440, 1080}, {1999, 777}}) {
    SetScreenSize(window);
    RunFrames(2);
    EXPECT_EQ(PageX(3), 0);
    // Takes the view as 10 world units high, so a window of 1440 x 1080 shows a width of 13.33.
    // The 0.001 allows for rounding.
    EXPECT_GE(PageX(4) - PageX(3), 10 * window.x / window.y - 0.001f) << "the next page must not be visible";
  }
}

TEST_F(LobbyPages, ResizeTheNavigationButtonsWhileMoving) {
  const auto widths = [&] {
    std::vector<float> widths;
    std::vector<Button*> buttons;
    bar->Object().CollectHereAndBelow(buttons);
    for (const Button* button : buttons) widths.push_back(button->Object().Size().x);
    return widths;
  };
  EXPECT_EQ(widths(), (std::vector<float>{182.5f, 182.5f, 350, 182.5f, 182.5f}));
  // 720 is half of SCREEN_WIDTH, so the strip stands midway between Deck and Battle. Both buttons
  // get the mean of 182.5 and 350, and the five widths still add up to 1080.
  swiper->Object().SetLocalPosition(swiper->Object().LocalPosition() + Vec2{720, 0});
  RunFrames();
  EXPECT_EQ(widths(), (std::vector<float>{182.5f, 266.25f, 266.25f, 182.5f, 182.5f}));
}

}  // namespace
}  // namespace Viza
