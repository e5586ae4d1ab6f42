#pragma once
#include <memory>

struct SDL_Window;
struct zwp_idle_inhibitor_v1;

namespace Engine {

struct DestroyIdleInhibitor {
  void operator()(zwp_idle_inhibitor_v1* inhibitor) const;
};
/// Keeps the screen on while the window is visible. Must be destroyed before SDL disconnects from the
/// compositor, but may outlive the window.
using IdleInhibitor = std::unique_ptr<zwp_idle_inhibitor_v1, DestroyIdleInhibitor>;

/// Creates an inhibitor. Returns null if the window isn't on Wayland, or the compositor doesn't support it.
IdleInhibitor CreateIdleInhibitor(SDL_Window* window);

}  // namespace Engine
