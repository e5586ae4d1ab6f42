#pragma once
#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <stdexcept>

#include "engine/draw/frame_pacing.h"
#include "engine/draw/window_placement.h"
#include "engine/using_engine.h"

struct SDL_Renderer;
struct SDL_Window;
union SDL_Event;

namespace Engine {

class Painter;
class SoftwareRenderTarget;
class RenderTarget;
class Stage;
class World;

/// Thrown if the machine has no display.
struct NoDisplay : std::runtime_error {
  NoDisplay() : std::runtime_error("There is no display") {}
};

/// Shows an error message until the player closes it. Players who start the game from the desktop don't see
/// the console.
void ShowErrorMessage(const char* title, const char* message);

/// Shows the current world in a window and runs its frames.
///
/// F11 and Alt+Enter toggle full screen. The window's position and size are saved in the world's preferences.
class Window {
 public:
  /// Throws NoDisplay, or another exception if the window can't be opened.
  explicit Window(const char* title);
  ~Window();
  Window(const Window&) = delete;
  Window& operator=(const Window&) = delete;

  /// Returns the ID by which SDL_GetWindowFromID() finds the window.
  std::uint32_t Id() const;

  /// Returns when the player closes the window or the game quits.
  void Run(World& world);

  /// The clock that drives the frames, in seconds. By default it includes the time the machine was asleep,
  /// because opponents kept playing. A single-player game sets a clock that doesn't.
  std::function<double()> now;
  /// Called before each frame, and once more after the last one.
  std::function<void()> beforeFrame;
  /// Whether frames continue while the window is minimised, because the player waits for something. Default:
  /// never.
  std::function<bool()> runsWhenMinimised;
  /// Called regularly while no frames run because the window is minimised, with the seconds since the last
  /// frame.
  std::function<void(double)> whileFramesPaused;
  /// Whether a lower frame rate is enough while another window has the focus. Default: never.
  std::function<bool()> canRunSlowlyUnfocused;
  /// Called first for each event of the window, including touches and keys.
  std::function<void(const SDL_Event&)> onEvent;
  /// Called when the player closes the window. Returns false if the player has to answer a question first;
  /// the window then comes to the front. Signals and the end of the desktop session close it without this
  /// call.
  std::function<bool()> confirmClose;

 private:
  void ProcessEvents(World& world);
  void TryQuit(Stage& stage, std::uint32_t milliseconds);
  void SetVsync(bool isEnabled);
  void SetPaused(World& world, bool isPaused);
  void ToggleFullScreen();
  /// Shrinks the window if a Wayland compositor has put it on a monitor that is too small for it.
  /// `mayBeDragged`: the player may be dragging the window.
  void ShrinkToMonitor(bool mayBeDragged);
  /// Saves the window's position and size, and reports whether it is visible and has the focus.
  void SaveAndReportWindowState(std::uint32_t milliseconds);
  void UpdateRenderSize();
  bool HasFocus() const;
  void WaitForFrame(World& world);
  void Present();

  WindowPlacementTracker m_placementTracker;
  MonitorFit m_monitorFit;
  bool m_hasEnteredMonitor = false;  // on Wayland: the first monitor has been reported
  SDL_Window* m_window = nullptr;
  SDL_Renderer* m_renderer = nullptr;  // null if the processor paints
  std::unique_ptr<RenderTarget> m_target;
  SoftwareRenderTarget* m_softwareTarget = nullptr;  // m_target if the processor paints, otherwise null
  int m_enlargement = 1;  // how many screen pixels wide each pixel of m_softwareTarget is
  std::unique_ptr<Painter> m_painter;
  FramePacing m_pacing;
  bool m_isPaused = false;
  bool m_isXServerLost = false;
  std::optional<std::uint32_t> m_closeRefusedAt;  // when confirmClose last returned false, in milliseconds
};

}  // namespace Engine
