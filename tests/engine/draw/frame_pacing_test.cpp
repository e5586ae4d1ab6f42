#include "engine/draw/frame_pacing.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <vector>

namespace Engine {
namespace {

/// A display with vsync, and a game that draws on it.
class SimulatedDisplay {
 public:
  /// `queue` is the number of presented frames that can wait to be shown. If it is full, presenting blocks.
  SimulatedDisplay(double refreshRate, std::size_t queue, double now = 1)
      : m_refreshPeriod(1 / refreshRate), m_queueSize(queue), m_now(now) {}
  double Now() const { return m_now; }

  /// Draws frames. Returns for how many refreshes each frame was shown, except for the first few frames and
  /// the last one.
  std::vector<int> CountRefreshesPerFrame(FramePacing& pacing, int frames, double secondsToDraw,
                                          int late = -1) {
    std::vector<double> starts;
    for (int i = 0; i < frames; ++i) {
      m_now += pacing.ScheduleFrame(m_now) + secondsToDraw;
      if (i == late) m_now += 0.05;
      const std::size_t first = m_shownAt.size();
      do {
        Present();
        pacing.OnPresented();
      } while (pacing.NeedsRepeat(m_now));
      starts.push_back(m_shownAt[first]);
    }
    std::vector<int> refreshes;
    for (std::size_t i = 6; i < starts.size(); ++i)
      refreshes.push_back(static_cast<int>(std::lround((starts[i] - starts[i - 1]) / m_refreshPeriod)));
    return refreshes;
  }

 private:
  void Present() {
    if (m_shownAt.size() >= m_queueSize && m_queueSize > 0)
      m_now = std::max(m_now, m_shownAt[m_shownAt.size() - m_queueSize]);
    const double next = (std::floor(m_now / m_refreshPeriod + 1e-6) + 1) * m_refreshPeriod;
    m_shownAt.push_back(m_shownAt.empty() ? next : std::max(next, m_shownAt.back() + m_refreshPeriod));
    if (m_queueSize == 0) m_now = m_shownAt.back();
  }

  const double m_refreshPeriod;
  const std::size_t m_queueSize;
  double m_now;
  std::vector<double> m_shownAt;  // for each call of Present(), the time at which its frame appeared
};

TEST(FramePacingTest, EachFrameIsShownForTheSameNumberOfRefreshes) {
  struct Case {
    double refreshRate;
    int refreshes;
  };
  for (const auto [refreshRate, refreshes] :
       {Case{50, 1}, {59.94, 1}, {60.4, 1}, {75, 1}, {119, 2}, {144, 2}, {164.83, 2}, {240, 4}}) {
    for (const std::size_t queue : {0, 1, 2}) {
      for (const double secondsToDraw : {0.002, 0.007}) {
        FramePacing pacing;
        pacing.AdaptToDisplay(static_cast<int>(std::lround(refreshRate)), 60, true);
        const auto shown =
            SimulatedDisplay(refreshRate, queue).CountRefreshesPerFrame(pacing, 2'000, secondsToDraw);
        EXPECT_EQ(std::ranges::count(shown, refreshes), std::ssize(shown))
            << refreshRate << " Hz, " << queue << " in the queue, " << secondsToDraw << " s to draw";
      }
    }
  }
}

TEST(FramePacingTest, RecoversQuicklyAfterALateFrame) {
  for (const std::size_t queue : {0, 1, 2}) {
    FramePacing pacing;
    pacing.AdaptToDisplay(120, 60, true);
    const auto shown = SimulatedDisplay(120, queue).CountRefreshesPerFrame(pacing, 200, 0.003, 100);
    EXPECT_LE(std::ranges::count_if(shown, [](int refreshes) { return refreshes != 2; }), 2);
  }
}

TEST(FramePacingTest, FollowsTheWindowToAnotherDisplay) {
  FramePacing pacing;
  double now = 1;
  for (const auto& [refreshRate, refreshes] : {std::pair{60, 1}, {240, 4}, {75, 1}}) {
    pacing.AdaptToDisplay(refreshRate, 60, true);
    SimulatedDisplay display(refreshRate, 1, now);
    const auto shown = display.CountRefreshesPerFrame(pacing, 100, 0.003);
    now = display.Now();
    EXPECT_EQ(std::ranges::count(shown, refreshes), std::ssize(shown)) << refreshRate << " Hz";
  }
}

/// Draws for ten seconds on a display that never blocks. Returns the frames per second.
double MeasureFrameRate(int refreshRate, bool hasVsync) {
  FramePacing pacing;
  pacing.AdaptToDisplay(refreshRate, 60, hasVsync);
  double now = 1;
  int frames = 0;
  for (; now < 11; ++frames) {
    now += pacing.ScheduleFrame(now) + 0.002;
    do pacing.OnPresented();
    while (pacing.NeedsRepeat(now));
  }
  return frames / 10.0;
}

TEST(FramePacingTest, LimitsTheFrameRateWithoutVsync) {
  EXPECT_NEAR(MeasureFrameRate(60, false), 60, 0.2);
  EXPECT_NEAR(MeasureFrameRate(144, false), 72, 0.2);
  EXPECT_NEAR(MeasureFrameRate(0, false), 60, 0.2) << "the refresh rate is unknown";
  EXPECT_NEAR(MeasureFrameRate(120, true), 60, 0.5) << "the driver ignores vsync";
}

}  // namespace
}  // namespace Engine
