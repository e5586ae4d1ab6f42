#pragma once
#include <cstdint>
#include <optional>
#include <span>

#include "engine/describe.h"

struct SDL_Rect;
struct SDL_Window;

namespace Engine {

/// A window's place on the desktop. The position is that of its frame, because window managers place the
/// frame; the size is that of its content, without the frame.
struct WindowPlace {
  int x = 0, y = 0;  // on Wayland, which doesn't report positions: the monitor's top left corner
  int width = 0, height = 0;
  int frameWidth = 0, frameHeight = 0;  // what the title bar and the borders add to the size
  bool isMaximised = false, isFullScreen = false;

  bool operator==(const WindowPlace&) const = default;
};
BOOST_DESCRIBE_STRUCT(WindowPlace, (),
                      (x, y, width, height, frameWidth, frameHeight, isMaximised, isFullScreen))

/// Smaller windows are unreadable.
inline constexpr int kMinWindowWidth = 270, kMinWindowHeight = 480;

/// Returns where a window opens: at its former place if that is entirely visible on one monitor. Otherwise it
/// is moved onto a monitor, and gets the default size if it is too large for that monitor. Without a valid
/// former place, it opens with the default size on the primary monitor. `monitors` contains each monitor's
/// area without the desktop's panels. It must not be empty, and the primary monitor comes first.
WindowPlace ChooseWindowPlace(const std::optional<WindowPlace>& former, std::span<const SDL_Rect> monitors);

/// Follows the place of an open window. While the window is maximised or in full screen, the place keeps its
/// earlier size. It also keeps its position, unless the window is moved to another monitor.
class WindowPlaceTracker {
 public:
  explicit WindowPlaceTracker(const WindowPlace& opened = {}) : m_place(opened), m_settled(opened) {}

  const WindowPlace& Place() const { return m_place; }
  void Follow(const WindowPlace& now, std::uint32_t milliseconds);

 private:
  WindowPlace m_place;
  WindowPlace m_settled;  // the last place before m_place that stayed the same for half a second
  std::uint32_t m_changedAt = 0;
};

/// Decides when a window has to shrink because the compositor has put it on a smaller monitor. It shrinks at
/// most once each time it enters a monitor, so players can enlarge it again.
class MonitorFit {
 public:
  void EnterMonitor() { m_isDue = true; }
  /// Returns the place with a size that fits, or nullopt if the window can stay as it is. Also returns
  /// nullopt while the window is maximised or in full screen. The decision is then postponed.
  std::optional<WindowPlace> Shrink(const WindowPlace& now, const SDL_Rect& monitor);

 private:
  bool m_isDue = false;
};

/// Returns the current place of a visible window.
WindowPlace ReadWindowPlace(SDL_Window* window);

}  // namespace Engine
