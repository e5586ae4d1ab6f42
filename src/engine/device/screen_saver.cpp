#include "engine/device/screen_saver.h"

#include <dbus/dbus.h>
#include <SDL.h>
#include <SDL_syswm.h>
#include <X11/extensions/scrnsaver.h>

#include "engine/device/idle_inhibitor.h"
#include "engine/device/session_bus.h"

namespace Engine {

static bool HasScreenSaverService() {
  DBusConnection* bus = SessionBus();
  return bus && dbus_bus_name_has_owner(bus, "org.freedesktop.ScreenSaver", nullptr);
}

void SetScreenSleepAllowed(bool allowed, std::uint32_t windowId) {
  static IdleInhibitor s_inhibitor;
  SDL_Window* window = SDL_GetWindowFromID(windowId);
  if (!allowed) {
    // On Wayland without a screen saver service, SDL would also use an idle inhibitor, but never destroy it.
    if (window && !HasScreenSaverService()) s_inhibitor = CreateIdleInhibitor(window);
    if (!s_inhibitor) SDL_DisableScreenSaver();
    return;
  }
  s_inhibitor.reset();
  SDL_EnableScreenSaver();
  // Without a screen saver service, SDL suspends the X server's own screen saver, but never resumes it.
  SDL_SysWMinfo system;
  SDL_VERSION(&system.version);
  if (!window || !SDL_GetWindowWMInfo(window, &system) || system.subsystem != SDL_SYSWM_X11) return;
  Display* server = system.info.x11.display;
  int unused = 0;
  if (XScreenSaverQueryExtension(server, &unused, &unused)) XScreenSaverSuspend(server, False);
}

}  // namespace Engine
