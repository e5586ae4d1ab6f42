#pragma once
#include <functional>
#include <memory>

struct SDL_Renderer;
struct SDL_Window;
union SDL_Event;

namespace Engine {

class Painter;
class World;

/// Shows the current world in a window and lets its time pass.
class Window {
 public:
  /// Throws when the machine has no display.
  explicit Window(const char* title);
  ~Window();
  Window(const Window&) = delete;
  Window& operator=(const Window&) = delete;

  /// Until the player closes the window or the game quits.
  void Run(World& world);

  /// Called before each frame.
  std::function<void()> beforeFrame;
  /// Hears each event of the window first, fingers and keys among them.
  std::function<void(const SDL_Event&)> onEvent;

 private:
  void ReadEvents(World& world);

  SDL_Window* m_window = nullptr;
  SDL_Renderer* m_renderer = nullptr;
  std::unique_ptr<Painter> m_painter;
  bool m_minimised = false;
};

}  // namespace Engine
