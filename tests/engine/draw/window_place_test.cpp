/*
 * Checks how a window is placed at start, on entering a monitor and while it fills the screen. A
 * remembered place and the list of monitors give the starting place, MonitorFit shrinks a window
 * that is too large for the monitor it has entered, and the tracker takes window states with
 * rising times and reports the place worth remembering.
 */
#include "engine/draw/window_place.h"

#include <gtest/gtest.h>
#include <SDL_rect.h>

#include <array>
#include <climits>
#include <ostream>

namespace Engine {

// GoogleTest finds this by argument-dependent lookup, so it must stay outside the unnamed
// namespace.
static void PrintTo(const WindowPlace& place, std::ostream* out) {
  *out << place.x << "," << place.y << " " << place.width << "x" << place.height
       << (place.isMaximised ? " maximised" : "") << (place.isFullScreen ? " in full screen" : "");
}

namespace {

constexpr SDL_Rect kLarge{0, 30, 1920, 1050}, kSmall{1920, 0, 1280, 720};
// The default is nine tenths as high as the monitor, 9 to 16 in shape and centred, rounded down:
// 1050 gives 945, 945 * 9 / 16 gives 531, and x is (1920 - 531) / 2 = 694.
constexpr WindowPlace kDefaultOnLarge{.x = 694, .y = 82, .width = 531, .height = 945},
    kDefaultOnSmall{.x = 2378, .y = 36, .width = 364, .height = 648};

WindowPlace Framed(int x, int y, int width, int height) {
  return {.x = x, .y = y, .width = width, .height = height, .frameWidth = 10, .frameHeight = 30};
}

TEST(WindowPlace, IsVisibleOnOneMonitor) {
  struct Case {
    const char* description;
    std::optional<WindowPlace> former;
    WindowPlace expected;
  };
  // The frame counts towards the size. A window 800 high needs 830, so at y = 500 it would end
  // below 1080 and moves up to 1080 - 830 = 250. If it touches no monitor, it is centred on the
  // first at its old size: (1920 - 510) / 2 = 705.
  const Case cases[] = {
      {"first start", std::nullopt, kDefaultOnLarge},
      {"same place as before", Framed(100, 200, 500, 800), Framed(100, 200, 500, 800)},
      {"as high as its monitor", Framed(0, 30, 500, 1020), Framed(0, 30, 500, 1020)},
      {"lower edge out of reach", Framed(100, 500, 500, 800), Framed(100, 250, 500, 800)},
      {"mostly on the second monitor", Framed(1800, 100, 400, 600), Framed(1920, 90, 400, 600)},
      {"its monitor is gone", Framed(4000, 100, 500, 800), Framed(705, 140, 500, 800)},
      {"its monitor is smaller now", Framed(2000, 0, 500, 1300), kDefaultOnSmall},
      {"impossible size", Framed(100, 200, 500, -1), kDefaultOnLarge},
      {"impossible position", Framed(INT_MAX, 200, 500, 800), kDefaultOnLarge}};
  for (const Case& c : cases)
    EXPECT_EQ(ChooseWindowPlace(c.former, std::array{kLarge, kSmall}), c.expected) << c.description;
}

TEST(WindowPlace, StaysMaximisedOnASmallerMonitor) {
  WindowPlace former = Framed(0, 30, 500, 1020);
  former.isMaximised = true;
  WindowPlace expected = kDefaultOnSmall;
  expected.isMaximised = true;
  EXPECT_EQ(ChooseWindowPlace(former, std::array{kSmall}), expected);
}

TEST(MonitorFit, ShrinksAWindowOnceForEachMonitor) {
  const WindowPlace large = Framed(1920, 0, 500, 900);
  MonitorFit fit;
  EXPECT_EQ(fit.Shrink(large, kSmall), std::nullopt) << "the monitor isn't known yet";
  fit.EnterMonitor();
  // 900 plus the frame of 30 exceeds 720. This result uses up the entry, so the next call returns
  // nothing.
  EXPECT_EQ(fit.Shrink(large, kSmall), kDefaultOnSmall);
  EXPECT_EQ(fit.Shrink(large, kSmall), std::nullopt)
      << "the player has enlarged the window, so it should keep its size";
  fit.EnterMonitor();
  EXPECT_EQ(fit.Shrink(large, kLarge), std::nullopt) << "the window already fits";
}

TEST(MonitorFit, WaitsForTheEndOfFullScreen) {
  WindowPlace full{.x = 1920, .width = 1280, .height = 720, .isFullScreen = true};
  MonitorFit fit;
  fit.EnterMonitor();
  EXPECT_EQ(fit.Shrink(full, kSmall), std::nullopt);
  // The call in full screen must leave the entry pending, or this one would return nothing.
  EXPECT_EQ(fit.Shrink(Framed(1920, 0, 500, 900), kSmall), kDefaultOnSmall);
}

class TrackedWindow : public testing::Test {
 protected:
  const WindowPlace normal = Framed(100, 200, 500, 800);
  const WindowPlace large = Framed(0, 0, 1900, 1000);  // fills the screen
  WindowPlace maximised = large, full = large;
  WindowPlaceTracker tracker;

  TrackedWindow() {
    maximised.isMaximised = true;
    full.isFullScreen = true;
    tracker.Follow(normal, 1'000);
  }
  static WindowPlace With(WindowPlace place, bool isMaximised, bool isFullScreen) {
    place.isMaximised = isMaximised;
    place.isFullScreen = isFullScreen;
    return place;
  }
};

TEST_F(TrackedWindow, KeepsItsNormalSizeWhileItFillsTheScreen) {
  tracker.Follow(maximised, 5'000);
  EXPECT_EQ(tracker.Place(), With(normal, true, false));
  tracker.Follow(full, 6'000);
  // The state in `full` has isMaximised false, yet the place stays maximised: the tracker must
  // remember what the window was before full screen.
  EXPECT_EQ(tracker.Place(), With(normal, true, true));
  tracker.Follow(maximised, 7'000);
  EXPECT_EQ(tracker.Place(), With(normal, true, false));
  tracker.Follow(normal, 8'000);
  EXPECT_EQ(tracker.Place(), normal);
}

TEST_F(TrackedWindow, KeepsItsNormalSizeWhenItGrowsBeforeItIsMaximised) {
  tracker.Follow(Framed(0, 0, 500, 800), 5'000);  // the window manager moves it first, then enlarges it
  tracker.Follow(large, 5'010);
  tracker.Follow(maximised, 5'020);
  // The changes at 5'000 and 5'010 come so shortly before the maximising that they count as part
  // of it, so even x and y are the former ones.
  EXPECT_EQ(tracker.Place(), With(normal, true, false));
  tracker.Follow(large, 9'000);  // a restored window first stops being maximised, then shrinks
  tracker.Follow(normal, 9'020);
  EXPECT_EQ(tracker.Place(), normal);
}

TEST_F(TrackedWindow, StaysOnTheMonitorToWhichItIsMovedWhileMaximised) {
  tracker.Follow(maximised, 5'000);
  maximised.x = 1'920;
  tracker.Follow(maximised, 6'000);
  EXPECT_EQ(tracker.Place().x, 1'920);
  EXPECT_EQ(tracker.Place().width, normal.width);
}

TEST_F(TrackedWindow, CanFillTheScreenWithoutBeingMaximised) {
  tracker.Follow(large, 5'000);
  tracker.Follow(large, 5'010);
  EXPECT_EQ(tracker.Place(), large);
  // By now `large` has lasted for 3'990 and counts as the normal size, whereas 10 is too short.
  tracker.Follow(full, 9'000);
  EXPECT_EQ(tracker.Place(), With(large, false, true));
}

}  // namespace
}  // namespace Engine
