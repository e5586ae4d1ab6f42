#pragma once
#include <cstdint>
#include <optional>
#include <span>

#include "engine/describe.h"

struct SDL_Rect;
struct SDL_Window;

namespace Engine {

/// A window's position and size on the desktop. The position is that of its frame, because window managers
/// place the frame; the size is that of its content, without the frame.
struct WindowPlacement {
  int x = 0, y = 0;  // on Wayland, which doesn't report positions: the monitor's top left corner
  int width = 0, height = 0;
  int frameWidth = 0, frameHeight = 0;  // what the title bar and the borders add to the size
  bool isMaximised = false, isFullScreen = false;

  bool operator==(const WindowPlacement&) const = default;
};
BOOST_DESCRIBE_STRUCT(WindowPlacement, (),
                      (x, y, width, height, frameWidth, frameHeight, isMaximised, isFullScreen))

/// Smaller windows are unreadable.
inline constexpr int kMinWindowWidth = 270, kMinWindowHeight = 480;

/// Returns where a window opens: at its former position if the window is then entirely visible on one
/// monitor. Otherwise it is moved onto a monitor, and gets the default size if it is too large for that
/// monitor. Without a valid former placement, it opens with the default size on the primary monitor.
/// `monitors` contains each monitor's area without the desktop's panels. It must not be empty, and the
/// primary monitor comes first.
WindowPlacement ChooseWindowPlacement(const std::optional<WindowPlacement>& former,
                                      std::span<const SDL_Rect> monitors);

/// Follows the placement of an open window. While the window is maximised or in full screen, the placement
/// keeps its earlier size. It also keeps its position, unless the window is moved to another monitor.
class WindowPlacementTracker {
 public:
  explicit WindowPlacementTracker(const WindowPlacement& opened = {})
      : m_placementToRestore(opened), m_lastStablePlacement(opened) {}

  const WindowPlacement& Placement() const { return m_placementToRestore; }
  void Update(const WindowPlacement& now, std::uint32_t milliseconds);

 private:
  WindowPlacement m_placementToRestore;
  /// The last placement before m_placementToRestore that stayed the same for half a second.
  WindowPlacement m_lastStablePlacement;
  std::uint32_t m_changedAt = 0;
};

/// Decides when a window has to shrink because the compositor has put it on a smaller monitor. It shrinks at
/// most once each time it enters a monitor, so players can enlarge it again.
class MonitorFit {
 public:
  void OnMonitorEntered() { m_isCheckPending = true; }
  /// Returns the placement with a size that fits, only once for each monitor. Returns nullopt if the window
  /// can stay as it is. Also returns nullopt while the window is maximised or in full screen; the next call
  /// after that checks the size.
  std::optional<WindowPlacement> TakeSmallerPlacement(const WindowPlacement& now, const SDL_Rect& monitor);

 private:
  bool m_isCheckPending = false;
};

/// Returns the current placement of a visible window.
WindowPlacement ReadWindowPlacement(SDL_Window* window);

}  // namespace Engine
