/*
 * Tests the rules that keep a window visible and let it return to its normal size.
 * ChooseWindowPlacement handles the start, when the monitors may have changed. While the window is
 * open, MonitorFit answers with a smaller placement once the window has entered a monitor that is
 * too small, and WindowPlacementTracker is told about each change with its time. The tracker tests
 * share a fixture that has already reported a normal window.
 */
#include "engine/draw/window_placement.h"

#include <gtest/gtest.h>
#include <SDL_rect.h>

#include <array>
#include <climits>
#include <ostream>

namespace Engine {

// Inside the unnamed namespace, GoogleTest wouldn't find this and would print a placement as
// bytes.
static void PrintTo(const WindowPlacement& placement, std::ostream* out) {
  *out << placement.x << "," << placement.y << " " << placement.width << "x" << placement.height
       << (placement.isMaximised ? " maximised" : "") << (placement.isFullScreen ? " in full screen" : "");
}

namespace {

constexpr SDL_Rect kLargeMonitor{0, 30, 1920, 1050}, kSmallMonitor{1920, 0, 1280, 720};
// Nine tenths of 720 is 648, 648 * 9 / 16 is 364 after rounding down, and the rest is split
// evenly: x is 1920 + (1280 - 364) / 2 = 2378, y is (720 - 648) / 2 = 36.
constexpr WindowPlacement kDefaultOnLarge{.x = 694, .y = 82, .width = 531, .height = 945},
    kDefaultOnSmall{.x = 2378, .y = 36, .width = 364, .height = 648};

WindowPlacement MakePlacement(int x, int y, int width, int height) {
  return {.x = x, .y = y, .width = width, .height = height, .frameWidth = 10, .frameHeight = 30};
}

TEST(WindowPlacement, IsVisibleOnOneMonitor) {
  struct Case {
    const char* description;
    std::optional<WindowPlacement> former;
    WindowPlacement expected;
  };
  // At x = 1800 only 120 of the width of 400 lies on the large monitor, so the window goes to the
  // small one, whose left edge is 1920. There its height of 600 + 30 forces y to 720 - 630 = 90. A
  // height of 1300 can't fit into 720 at all, so the default replaces it.
  const Case cases[] = {
      {"first start", std::nullopt, kDefaultOnLarge},
      {"same place as before", MakePlacement(100, 200, 500, 800), MakePlacement(100, 200, 500, 800)},
      {"as high as its monitor", MakePlacement(0, 30, 500, 1020), MakePlacement(0, 30, 500, 1020)},
      {"lower edge out of reach", MakePlacement(100, 500, 500, 800), MakePlacement(100, 250, 500, 800)},
      {"mostly on the second monitor", MakePlacement(1800, 100, 400, 600), MakePlacement(1920, 90, 400, 600)},
      {"its monitor is gone", MakePlacement(4000, 100, 500, 800), MakePlacement(705, 140, 500, 800)},
      {"its monitor is smaller now", MakePlacement(2000, 0, 500, 1300), kDefaultOnSmall},
      {"impossible size", MakePlacement(100, 200, 500, -1), kDefaultOnLarge},
      {"impossible position", MakePlacement(INT_MAX, 200, 500, 800), kDefaultOnLarge}};
  for (const Case& c : cases)
    EXPECT_EQ(ChooseWindowPlacement(c.former, std::array{kLargeMonitor, kSmallMonitor}), c.expected)
        << c.description;
}

TEST(WindowPlacement, StaysMaximisedOnASmallerMonitor) {
  WindowPlacement former = MakePlacement(0, 30, 500, 1020);
  former.isMaximised = true;
  WindowPlacement expected = kDefaultOnSmall;
  expected.isMaximised = true;
  // Size and position fall back to the default, because 1020 + 30 exceeds 720, but the maximised
  // state must survive.
  EXPECT_EQ(ChooseWindowPlacement(former, std::array{kSmallMonitor}), expected);
}

TEST(MonitorFit, ShrinksAWindowOnceForEachMonitor) {
  const WindowPlacement large = MakePlacement(1920, 0, 500, 900);
  MonitorFit fit;
  EXPECT_EQ(fit.TakeSmallerPlacement(large, kSmallMonitor), std::nullopt) << "the monitor isn't known yet";
  fit.OnMonitorEntered();
  EXPECT_EQ(fit.TakeSmallerPlacement(large, kSmallMonitor), kDefaultOnSmall);
  EXPECT_EQ(fit.TakeSmallerPlacement(large, kSmallMonitor), std::nullopt)
      << "the player has enlarged the window, so it should keep its size";
  fit.OnMonitorEntered();
  // This monitor is 1050 high, so 930 fits. The position plays no part: x = 1920 is just beyond
  // its right edge.
  EXPECT_EQ(fit.TakeSmallerPlacement(large, kLargeMonitor), std::nullopt) << "the window already fits";
}

TEST(MonitorFit, WaitsForTheEndOfFullScreen) {
  WindowPlacement full{.x = 1920, .width = 1280, .height = 720, .isFullScreen = true};
  MonitorFit fit;
  fit.OnMonitorEntered();
  EXPECT_EQ(fit.TakeSmallerPlacement(full, kSmallMonitor), std::nullopt);
  EXPECT_EQ(fit.TakeSmallerPlacement(MakePlacement(1920, 0, 500, 900), kSmallMonitor), kDefaultOnSmall);
}

class WindowPlacementTrackerTest : public testing::Test {
 protected:
  const WindowPlacement normal = MakePlacement(100, 200, 500, 800);
  const WindowPlacement large = MakePlacement(0, 0, 1900, 1000);  // fills the screen
  // These copy `large`, so it must be declared before them. GoogleTest builds a new fixture for
  // each test, so a test may change them.
  WindowPlacement maximised = large, fullScreen = large;
  WindowPlacementTracker tracker;

  WindowPlacementTrackerTest() {
    maximised.isMaximised = true;
    fullScreen.isFullScreen = true;
    tracker.Update(normal, 1'000);
  }
  static WindowPlacement WithWindowState(WindowPlacement placement, bool isMaximised, bool isFullScreen) {
    placement.isMaximised = isMaximised;
    placement.isFullScreen = isFullScreen;
    return placement;
  }
};

TEST_F(WindowPlacementTrackerTest, KeepsItsNormalSizeWhileItFillsTheScreen) {
  tracker.Update(maximised, 5'000);
  EXPECT_EQ(tracker.Placement(), WithWindowState(normal, true, false));
  tracker.Update(fullScreen, 6'000);
  EXPECT_EQ(tracker.Placement(), WithWindowState(normal, true, true));
  tracker.Update(maximised, 7'000);
  EXPECT_EQ(tracker.Placement(), WithWindowState(normal, true, false));
  tracker.Update(normal, 8'000);
  EXPECT_EQ(tracker.Placement(), normal);
}

TEST_F(WindowPlacementTrackerTest, KeepsItsNormalSizeWhenItGrowsBeforeItIsMaximised) {
  tracker.Update(MakePlacement(0, 0, 500, 800),
                 5'000);  // the window manager moves it first, then enlarges it
  tracker.Update(large, 5'010);
  tracker.Update(maximised, 5'020);
  // Only 20 passes between the first move and the maximising, so the tracker goes back to the
  // placement from 1'000. If it took `large` as normal, the window would lose its size of 500 by
  // 800.
  EXPECT_EQ(tracker.Placement(), WithWindowState(normal, true, false));
  tracker.Update(large, 9'000);  // a restored window first stops being maximised, then shrinks
  tracker.Update(normal, 9'020);
  EXPECT_EQ(tracker.Placement(), normal);
}

TEST_F(WindowPlacementTrackerTest, StaysOnTheMonitorToWhichItIsMovedWhileMaximised) {
  tracker.Update(maximised, 5'000);
  maximised.x = 1'920;
  tracker.Update(maximised, 6'000);
  // A move between two maximised updates changes the position to remember, but the width of 1900
  // must not replace 500.
  EXPECT_EQ(tracker.Placement().x, 1'920);
  EXPECT_EQ(tracker.Placement().width, normal.width);
}

TEST_F(WindowPlacementTrackerTest, CanFillTheScreenWithoutBeingMaximised) {
  tracker.Update(large, 5'000);
  tracker.Update(large, 5'010);
  EXPECT_EQ(tracker.Placement(), large);
  tracker.Update(fullScreen, 9'000);
  EXPECT_EQ(tracker.Placement(), WithWindowState(large, false, true));
}

}  // namespace
}  // namespace Engine
