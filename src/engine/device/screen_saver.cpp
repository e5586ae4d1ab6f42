#include "engine/device/screen_saver.h"

#include <SDL.h>
#include <SDL_syswm.h>
#include <X11/extensions/scrnsaver.h>

namespace Engine {

void LetScreenSleep(bool allowed) {
  if (!allowed) return SDL_DisableScreenSaver();
  SDL_EnableScreenSaver();
  // Where no desktop answers, SDL asks the X server to keep awake, and never tells it that this is over.
  SDL_SysWMinfo system;
  SDL_VERSION(&system.version);
  SDL_Window* ours = SDL_GetWindowFromID(1);  // the first: there is no other
  if (!ours || !SDL_GetWindowWMInfo(ours, &system) || system.subsystem != SDL_SYSWM_X11) return;
  Display* server = system.info.x11.display;
  int unused = 0;
  if (XScreenSaverQueryExtension(server, &unused, &unused)) XScreenSaverSuspend(server, False);
}

}  // namespace Engine
