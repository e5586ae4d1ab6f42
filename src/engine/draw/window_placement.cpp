#include "engine/draw/window_placement.h"

#include <SDL.h>

#include <algorithm>

namespace Engine {

static SDL_Rect FrameRectOf(const WindowPlacement& placement) {
  return {placement.x, placement.y, placement.width + placement.frameWidth,
          placement.height + placement.frameHeight};
}

/// Sets the position so that the window, with its frame, is in the middle of a monitor.
static void CentreOnMonitor(WindowPlacement& placement, const SDL_Rect& monitor) {
  placement.x = monitor.x + (monitor.w - placement.width - placement.frameWidth) / 2;
  placement.y = monitor.y + (monitor.h - placement.height - placement.frameHeight) / 2;
}

static WindowPlacement DefaultPlacement(const SDL_Rect& monitor) {
  WindowPlacement placement;
  placement.height = monitor.h * 9 / 10;  // the rest is for the title bar
  placement.width = placement.height * 9 / 16;
  CentreOnMonitor(placement, monitor);
  return placement;
}

/// Whether a window can have this position and size. Saved values may be invalid.
static bool IsValid(const WindowPlacement& placement) {
  constexpr int kMaxCoordinate = 32'767;  // X11 uses 16 bits
  const auto isWithin = [](int value, int least) { return value >= least && value <= kMaxCoordinate; };
  return isWithin(placement.x, -kMaxCoordinate) && isWithin(placement.y, -kMaxCoordinate) &&
         isWithin(placement.width, kMinWindowWidth) && isWithin(placement.height, kMinWindowHeight) &&
         isWithin(placement.frameWidth, 0) && isWithin(placement.frameHeight, 0);
}

WindowPlacement ChooseWindowPlacement(const std::optional<WindowPlacement>& former,
                                      std::span<const SDL_Rect> monitors) {
  if (!former || !IsValid(*former)) return DefaultPlacement(monitors.front());
  WindowPlacement placement = *former;
  const SDL_Rect frame = FrameRectOf(placement);
  const auto visiblePixels = [&](const SDL_Rect& monitor) {
    SDL_Rect shared{};
    return SDL_IntersectRect(&frame, &monitor, &shared) ? shared.w * shared.h : 0;
  };
  const SDL_Rect& monitor = *std::ranges::max_element(monitors, {}, visiblePixels);
  if (frame.w > monitor.w || frame.h > monitor.h) {
    placement = DefaultPlacement(monitor);
    placement.isMaximised = former->isMaximised;
    placement.isFullScreen = former->isFullScreen;
  } else if (visiblePixels(monitor) == 0) {
    CentreOnMonitor(placement, monitor);
  } else {
    placement.x = std::clamp(frame.x, monitor.x, monitor.x + monitor.w - frame.w);
    placement.y = std::clamp(frame.y, monitor.y, monitor.y + monitor.h - frame.h);
  }
  return placement;
}

void WindowPlacementTracker::Update(const WindowPlacement& now, std::uint32_t milliseconds) {
  // Window managers can enlarge a window shortly before they report that it is maximised.
  constexpr std::uint32_t kTransitionMilliseconds = 500;
  const bool wasStable = milliseconds - m_changedAt >= kTransitionMilliseconds;
  if (now.isMaximised || now.isFullScreen) {
    const bool wasNormal = !m_placementToRestore.isMaximised && !m_placementToRestore.isFullScreen;
    if (wasNormal && !wasStable) m_placementToRestore = m_lastStablePlacement;
    const SDL_Rect normal = FrameRectOf(m_placementToRestore), filled = FrameRectOf(now);
    if (!SDL_HasIntersection(&normal, &filled)) {  // the window is now on another monitor
      m_placementToRestore.x = now.x;
      m_placementToRestore.y = now.y;
    }
    // SDL may not report that a window in full screen was maximised before.
    m_placementToRestore.isMaximised = now.isFullScreen ? m_placementToRestore.isMaximised : now.isMaximised;
    m_placementToRestore.isFullScreen = now.isFullScreen;
  } else if (now != m_placementToRestore) {
    if (wasStable) m_lastStablePlacement = m_placementToRestore;
    m_placementToRestore = now;
    m_changedAt = milliseconds;
  }
}

std::optional<WindowPlacement> MonitorFit::TakeSmallerPlacement(const WindowPlacement& now,
                                                                const SDL_Rect& monitor) {
  if (!m_isCheckPending || now.isMaximised || now.isFullScreen) return std::nullopt;
  m_isCheckPending = false;
  const WindowPlacement fitting = ChooseWindowPlacement(now, {&monitor, 1});
  if (fitting.width == now.width && fitting.height == now.height) return std::nullopt;
  return fitting;
}

WindowPlacement ReadWindowPlacement(SDL_Window* window) {
  WindowPlacement placement;
  int top = 0, left = 0, bottom = 0, right = 0;
  SDL_GetWindowPosition(window, &placement.x, &placement.y);
  SDL_GetWindowSize(window, &placement.width, &placement.height);
  SDL_GetWindowBordersSize(window, &top, &left, &bottom, &right);  // sets zeros if the sizes are unknown
  placement.x -= left;
  placement.y -= top;
  placement.frameWidth = left + right;
  placement.frameHeight = top + bottom;
  const Uint32 flags = SDL_GetWindowFlags(window);
  placement.isMaximised = flags & SDL_WINDOW_MAXIMIZED;
  // SDL_WINDOW_FULLSCREEN can be missing while the window is in full screen, for example if the window
  // manager has switched it. So a window that fills its monitor without being maximised also counts as full
  // screen.
  SDL_Rect monitor{};
  SDL_GetDisplayBounds(SDL_GetWindowDisplayIndex(window), &monitor);
  const bool fillsMonitor = placement.width == monitor.w && placement.height == monitor.h;
  placement.isFullScreen = flags & SDL_WINDOW_FULLSCREEN || (fillsMonitor && !placement.isMaximised);
  return placement;
}

}  // namespace Engine
