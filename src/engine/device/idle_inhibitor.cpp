/*
 * Asks a Wayland compositor to keep the screen on for the window's surface. CreateIdleInhibitor()
 * has the compositor list its global objects, and BindManager() picks the inhibit manager from
 * that list while the reply is dispatched. The manager creates the inhibitor, which alone survives
 * the function.
 */
#include "engine/device/idle_inhibitor.h"

#include <idle-inhibit-unstable-v1.h>
#include <SDL.h>
#include <SDL_syswm.h>

#include <cstring>

#include <idle-inhibit-unstable-v1.c>  // defines what the header declares, so it has to follow

namespace Engine {
namespace {

// The function is part of the type, so these owning pointers need no stored deleter.
template <auto kDestroy>
struct DestroyWith {
  void operator()(auto* object) const { kDestroy(object); }
};
using Queue = std::unique_ptr<wl_event_queue, DestroyWith<wl_event_queue_destroy>>;
using DisplayWrapper = std::unique_ptr<wl_display, DestroyWith<wl_proxy_wrapper_destroy>>;
using Registry = std::unique_ptr<wl_registry, DestroyWith<wl_registry_destroy>>;
using Manager =
    std::unique_ptr<zwp_idle_inhibit_manager_v1, DestroyWith<zwp_idle_inhibit_manager_v1_destroy>>;

// Called for each global object that the compositor announces. `manager` is the pointer given to
// wl_registry_add_listener(), so the result lands in the caller's local variable.
void BindManager(void* manager, wl_registry* registry, std::uint32_t name, const char* interface,
                 std::uint32_t /*version*/) {
  if (std::strcmp(interface, zwp_idle_inhibit_manager_v1_interface.name) != 0) return;
  static_cast<Manager*>(manager)->reset(static_cast<zwp_idle_inhibit_manager_v1*>(
      wl_registry_bind(registry, name, &zwp_idle_inhibit_manager_v1_interface, 1)));
}

// The empty handler is needed: libwayland ends the program when an event arrives whose handler is
// null.
constexpr wl_registry_listener kRegistryListener{.global = BindManager,
                                                 .global_remove = [](void*, wl_registry*, std::uint32_t) {}};

}  // namespace

void DestroyIdleInhibitor::operator()(zwp_idle_inhibitor_v1* inhibitor) const {
  zwp_idle_inhibitor_v1_destroy(inhibitor);
}

IdleInhibitor CreateIdleInhibitor(SDL_Window* window) {
  SDL_SysWMinfo system;
  // SDL checks this version before it fills in the rest, so it must be set first.
  SDL_VERSION(&system.version);
  if (!SDL_GetWindowWMInfo(window, &system) || system.subsystem != SDL_SYSWM_WAYLAND) return nullptr;
  wl_display* display = system.info.wl.display;

  // Uses a separate queue, because dispatching SDL's queue would call SDL's listeners.
  const Queue queue(wl_display_create_queue(display));
  // Objects made through the wrapper start on our queue, while the display itself stays on SDL's.
  // The declaration order matters, too: locals are destroyed in reverse, so the queue goes after
  // the objects that use it.
  const DisplayWrapper wrapper(static_cast<wl_display*>(wl_proxy_create_wrapper(display)));
  wl_proxy_set_queue(reinterpret_cast<wl_proxy*>(wrapper.get()), queue.get());
  const Registry registry(wl_display_get_registry(wrapper.get()));
  Manager manager;
  wl_registry_add_listener(registry.get(), &kRegistryListener, &manager);
  // Waits until the compositor has answered, which it does after announcing its objects. A manager
  // that is still null is therefore not supported.
  wl_display_roundtrip_queue(display, queue.get());
  if (!manager) return nullptr;

  IdleInhibitor inhibitor(
      zwp_idle_inhibit_manager_v1_create_inhibitor(manager.get(), system.info.wl.surface));
  // Null stands for the display's default queue.
  wl_proxy_set_queue(reinterpret_cast<wl_proxy*>(inhibitor.get()), nullptr);  // it outlives our queue
  return inhibitor;
}

}  // namespace Engine
