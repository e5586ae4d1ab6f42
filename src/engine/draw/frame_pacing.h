#pragma once

namespace Engine {

/// Decides when frames begin, so that each stays on the display for the same number of refreshes. For a
/// target of 60 frames per second, that gives 60 at 120 Hz and 72 at 144 Hz. SDL's vsync waits for one
/// refresh only, so a frame that lasts longer is presented several times. Times are in seconds.
class FramePacing {
 public:
  /// Adapts the pace to the display. `refreshRate` is in hertz, rounded as SDL does; 0 if unknown. With
  /// vsync, presenting a frame usually blocks until the display is ready for the next one.
  void AdaptToDisplay(int refreshRate, int targetFrameRate, bool hasVsync);

  /// Begins a frame and returns how long to sleep first.
  double ScheduleFrame(double now);
  /// Called each time the frame has been presented.
  void OnPresented() { ++m_presentCount; }
  /// Whether the frame that was just presented must be presented again.
  bool NeedsRepeat(double now) const;

 private:
  int m_refreshRate = 60, m_refreshesPerFrame = 1;  // the display's rate in hertz; refreshes per frame
  bool m_hasVsync = false;
  double m_frameBeganAt = 0;  // when this frame began
  double m_nextFrameAt = 0;   // earliest time for the next frame
  int m_presentCount = 0;     // how often this frame was presented
};

}  // namespace Engine
