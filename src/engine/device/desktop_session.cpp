#include "engine/device/desktop_session.h"

#include <SDL.h>
#include <SDL_syswm.h>
#include <X11/Xlib.h>

#include <csignal>

#include "engine/log.h"

namespace Engine {

/// Gets the X11 handles of the window. Returns false if it isn't on an X server.
static bool TryGetX11Info(SDL_Window* window, SDL_SysWMinfo& system) {
  SDL_VERSION(&system.version);
  return SDL_GetWindowWMInfo(window, &system) && system.subsystem == SDL_SYSWM_X11;
}

void InstallSessionEndHandlers(SDL_Window* window, bool& isXServerLost) {
  SDL_SetHint(SDL_HINT_QUIT_ON_LAST_WINDOW_CLOSE, "0");
  // SDL handles SIGTERM and SIGINT, but not the signal sent when a terminal or a login session closes.
  if (std::signal(SIGHUP, [](int) { std::raise(SIGTERM); }) == SIG_IGN) std::signal(SIGHUP, SIG_IGN);
  // SDL reports a lost Wayland server. Without these two handlers, Xlib would end the program when it loses
  // an X server.
  SDL_SysWMinfo system;
  if (!TryGetX11Info(window, system)) return;
  XSetIOErrorHandler([](Display*) {
    LogWarning("Lost the connection to the X server");
    return 0;
  });
  XSetIOErrorExitHandler(
      system.info.x11.display,
      [](Display*, void* isLost) {
        *static_cast<bool*>(isLost) = true;
        SDL_Event quit{.type = SDL_QUIT};
        SDL_PushEvent(&quit);
      },
      &isXServerLost);
}

void StopHandlingXServerLoss(SDL_Window* window) {
  if (SDL_SysWMinfo system; TryGetX11Info(window, system))
    XSetIOErrorExitHandler(system.info.x11.display, nullptr, nullptr);
}

void BringToFront(SDL_Window* window) {
  SDL_RaiseWindow(window);
  SDL_SysWMinfo system;
  if (!TryGetX11Info(window, system)) return;
  // Also asks the window manager to activate the window, because SDL_RaiseWindow() doesn't switch to the
  // window's workspace. kUserRequest marks the request as the player's own action. Window managers may refuse
  // other requests from a program in the background.
  constexpr long kUserRequest = 2;
  Display* server = system.info.x11.display;
  XEvent request{.xclient = {.type = ClientMessage,
                             .window = system.info.x11.window,
                             .message_type = XInternAtom(server, "_NET_ACTIVE_WINDOW", False),
                             .format = 32,
                             .data = {.l = {kUserRequest, CurrentTime}}}};
  XSendEvent(server, DefaultRootWindow(server), False, SubstructureNotifyMask | SubstructureRedirectMask,
             &request);
  XFlush(server);
}

}  // namespace Engine
