#pragma once
#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <stdexcept>

#include "engine/draw/frame_pacing.h"
#include "engine/draw/window_place.h"
#include "engine/in_game.h"

struct SDL_Renderer;
struct SDL_Window;
union SDL_Event;

namespace Engine {

class Painter;
class PixelSheet;
class Sheet;
class Stage;
class World;

/// Nobody could see a window: the machine has no display.
struct NoDisplay : std::runtime_error {
  NoDisplay() : std::runtime_error("There is no display") {}
};

/// Tells the person in front of the screen why the program ends, until he has read it. Whoever started it
/// from a desktop sees no console.
void ShowLastWords(const char* title, const char* words);

/// Shows the current world in a window and lets its time pass.
///
/// F11 and Alt+Enter switch to full screen and back. The window's place is kept in the world's preferences.
class Window {
 public:
  /// Throws NoDisplay, or what else keeps it from opening.
  explicit Window(const char* title);
  ~Window();
  Window(const Window&) = delete;
  Window& operator=(const Window&) = delete;

  /// Until the player closes the window or the game quits.
  void Run(World& world);

  /// Seconds by which the frames go. A machine's sleep is a pause as any other, and counts: elsewhere
  /// everybody went on. Where nobody did, it is left out.
  std::function<double()> now;
  /// Called before each frame, and once more when the world has been told to quit.
  std::function<void()> beforeFrame;
  /// Whether frames run while the window is minimised, because the player waits for something. Default: never.
  std::function<bool()> runsMinimised;
  /// Called now and then while minimised, when no frames run; with the seconds since the last one.
  std::function<void(double)> whileMinimised;
  /// Whether fewer frames are enough while another window has the focus. Default: never.
  std::function<bool()> canRest;
  /// Hears each event of the window first, fingers and keys among them.
  std::function<void(const SDL_Event&)> onEvent;
  /// Called when the player closes the window. Returns false if he has to answer a question first; the window
  /// then comes forward. Signals and the end of the desktop session close it without a call.
  std::function<bool()> mayClose;

 private:
  void ReadEvents(World& world);
  void Close(Stage& stage, std::uint32_t milliseconds);
  void WaitForScreen(bool isLookedAt);
  void Minimise(World& world, bool isMinimised);
  void ToggleFullScreen();
  /// Shrinks a window that is too large for the monitor that a Wayland compositor has chosen. `isMoving`: the
  /// player may be dragging it there.
  void FitMonitor(bool isMoving);
  /// Takes note of where the window is, and whether the player sees it.
  void FollowState(std::uint32_t milliseconds);
  void FitSheet();
  bool HasFocus() const;
  void WaitForFrame(World& world);
  void Show();

  WindowPlaceTracker m_place;
  MonitorFit m_monitorFit;
  bool m_hasMonitor = false;  // it has been shown on one
  SDL_Window* m_window = nullptr;
  SDL_Renderer* m_renderer = nullptr;  // of a graphics card
  std::unique_ptr<Sheet> m_sheet;
  PixelSheet* m_pixels = nullptr;  // the same, without a card
  int m_enlargement = 1;           // how wide each of its pixels is shown
  std::unique_ptr<Painter> m_painter;
  FramePacing m_pacing;
  bool m_minimised = false;
  bool m_isServerLost = false;
  std::optional<std::uint32_t> m_keptOpenAt;  // when mayClose last returned false, in milliseconds
};

}  // namespace Engine
