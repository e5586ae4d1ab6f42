#include "engine/draw/window_place.h"

#include <SDL.h>

#include <algorithm>

namespace Engine {

static SDL_Rect FrameOf(const WindowPlace& place) {
  return {place.x, place.y, place.width + place.frameWidth, place.height + place.frameHeight};
}

/// Sets the position so that the window, with its frame, is in the middle of a monitor.
static void Centre(WindowPlace& place, const SDL_Rect& monitor) {
  place.x = monitor.x + (monitor.w - place.width - place.frameWidth) / 2;
  place.y = monitor.y + (monitor.h - place.height - place.frameHeight) / 2;
}

static WindowPlace DefaultPlace(const SDL_Rect& monitor) {
  WindowPlace place;
  place.height = monitor.h * 9 / 10;  // the rest is for the title bar
  place.width = place.height * 9 / 16;
  Centre(place, monitor);
  return place;
}

/// Whether a window can have this position and size. Saved values may be invalid.
static bool IsPossible(const WindowPlace& place) {
  constexpr int kFarthest = 32'767;  // X11 uses 16 bits
  const auto isWithin = [](int value, int least) { return value >= least && value <= kFarthest; };
  return isWithin(place.x, -kFarthest) && isWithin(place.y, -kFarthest) &&
         isWithin(place.width, kMinWindowWidth) && isWithin(place.height, kMinWindowHeight) &&
         isWithin(place.frameWidth, 0) && isWithin(place.frameHeight, 0);
}

WindowPlace ChooseWindowPlace(const std::optional<WindowPlace>& former, std::span<const SDL_Rect> monitors) {
  if (!former || !IsPossible(*former)) return DefaultPlace(monitors.front());
  WindowPlace place = *former;
  const SDL_Rect frame = FrameOf(place);
  const auto visiblePart = [&](const SDL_Rect& monitor) {
    SDL_Rect shared{};
    return SDL_IntersectRect(&frame, &monitor, &shared) ? shared.w * shared.h : 0;
  };
  const SDL_Rect& monitor = *std::ranges::max_element(monitors, {}, visiblePart);
  if (frame.w > monitor.w || frame.h > monitor.h) {
    place = DefaultPlace(monitor);
    place.isMaximised = former->isMaximised;
    place.isFullScreen = former->isFullScreen;
  } else if (visiblePart(monitor) == 0) {
    Centre(place, monitor);
  } else {
    place.x = std::clamp(frame.x, monitor.x, monitor.x + monitor.w - frame.w);
    place.y = std::clamp(frame.y, monitor.y, monitor.y + monitor.h - frame.h);
  }
  return place;
}

void WindowPlaceTracker::Follow(const WindowPlace& now, std::uint32_t milliseconds) {
  // Window managers can enlarge a window shortly before they report that it is maximised.
  constexpr std::uint32_t kTransition = 500;
  const bool hasLasted = milliseconds - m_changedAt >= kTransition;
  if (now.isMaximised || now.isFullScreen) {
    const bool wasNormal = !m_place.isMaximised && !m_place.isFullScreen;
    if (wasNormal && !hasLasted) m_place = m_settled;
    const SDL_Rect normal = FrameOf(m_place), filled = FrameOf(now);
    if (!SDL_HasIntersection(&normal, &filled)) {  // the window is now on another monitor
      m_place.x = now.x;
      m_place.y = now.y;
    }
    // SDL may not report that a window in full screen was maximised before.
    m_place.isMaximised = now.isFullScreen ? m_place.isMaximised : now.isMaximised;
    m_place.isFullScreen = now.isFullScreen;
  } else if (now != m_place) {
    if (hasLasted) m_settled = m_place;
    m_place = now;
    m_changedAt = milliseconds;
  }
}

std::optional<WindowPlace> MonitorFit::Shrink(const WindowPlace& now, const SDL_Rect& monitor) {
  if (!m_isDue || now.isMaximised || now.isFullScreen) return std::nullopt;
  m_isDue = false;
  const WindowPlace fitting = ChooseWindowPlace(now, {&monitor, 1});
  if (fitting.width == now.width && fitting.height == now.height) return std::nullopt;
  return fitting;
}

WindowPlace ReadWindowPlace(SDL_Window* window) {
  WindowPlace place;
  int top = 0, left = 0, bottom = 0, right = 0;
  SDL_GetWindowPosition(window, &place.x, &place.y);
  SDL_GetWindowSize(window, &place.width, &place.height);
  SDL_GetWindowBordersSize(window, &top, &left, &bottom, &right);  // sets zeros if the sizes are unknown
  place.x -= left;
  place.y -= top;
  place.frameWidth = left + right;
  place.frameHeight = top + bottom;
  const Uint32 flags = SDL_GetWindowFlags(window);
  place.isMaximised = flags & SDL_WINDOW_MAXIMIZED;
  // SDL_WINDOW_FULLSCREEN can be missing while the window is in full screen, for example if the window
  // manager has switched it. So a window that fills its monitor without being maximised also counts as full
  // screen.
  SDL_Rect monitor{};
  SDL_GetDisplayBounds(SDL_GetWindowDisplayIndex(window), &monitor);
  const bool fillsMonitor = place.width == monitor.w && place.height == monitor.h;
  place.isFullScreen = flags & SDL_WINDOW_FULLSCREEN || (fillsMonitor && !place.isMaximised);
  return place;
}

}  // namespace Engine
