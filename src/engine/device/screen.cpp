/*
 * Decides when the screen may turn off, and passes requests such as opening an address on to the
 * desktop. They go through the functions in the world's Desktop, which SetDesktop() replaces as a
 * whole; a request whose function is empty does nothing or reports failure. SystemDesktop()
 * supplies functions that reach the real desktop. The setters for sleeping each store one input
 * and then call UpdateSleepPermission(), which combines them.
 */
#include "engine/device/screen.h"

#include <SDL.h>
#include <unistd.h>

#include <algorithm>
#include <array>
#include <cstdlib>
#include <sstream>
#include <string_view>
#include <utility>

#include "engine/device/notifications.h"
#include "engine/device/screen_saver.h"
#include "engine/log.h"
#include "engine/world.h"

namespace Engine {
namespace {

const PerWorld<Desktop> s_desktop;

// Sleep counts as allowed at the start, so the desktop hears nothing until the screen has to stay
// on.
struct ScreenSleepState {
  int timeout = kSystemSleepTimeout;
  WindowState window;
  bool keepsAwakeUnfocused = false;
  bool isSleepAllowed = true;  // whether the screen may turn off, as last reported to the desktop
};
const PerWorld<ScreenSleepState> s_sleepState;

// Only kNeverSleeps keeps the screen on, and only while the window is in use. With it, a visible
// window with focus forbids sleep, and hiding the window allows it again. Other timeouts, such as
// 30, leave the screen to the desktop.
void UpdateSleepPermission() {
  const WindowState& window = s_sleepState->window;
  const bool isInUse = window.isVisible && (window.hasFocus || s_sleepState->keepsAwakeUnfocused);
  const bool isSleepAllowed = s_sleepState->timeout != kNeverSleeps || !isInUse;
  // Stores the new answer and compares it with the old one, so that the desktop is called only
  // when the answer changes.
  if (std::exchange(s_sleepState->isSleepAllowed, isSleepAllowed) != isSleepAllowed &&
      s_desktop->setSleepAllowed)
    s_desktop->setSleepAllowed(isSleepAllowed);
}

bool IsSafeAddress(std::string_view address) {
  constexpr std::array<std::string_view, 3> kAllowedPrefixes = {"https://", "http://",
                                                                "market://details?id="};
  return std::ranges::any_of(kAllowedPrefixes,
                             [=](std::string_view start) { return address.starts_with(start); }) &&
         std::ranges::none_of(address,
                              [](char c) { return static_cast<unsigned char>(c) <= ' ' || c == 0x7F; });
}

/// Whether xdg-open is installed. SDL_OpenURL() needs it, but reports success even if it is missing.
bool IsXdgOpenInstalled() {
  // Without a PATH there are no folders to search, and the answer is false.
  std::istringstream folders(std::getenv("PATH") ? std::getenv("PATH") : "");
  for (std::string folder; std::getline(folders, folder, ':');)
    if (::access((folder + "/xdg-open").c_str(), X_OK) == 0) return true;
  return false;
}

}  // namespace

int ScreenSleepTimeout() { return s_sleepState->timeout; }
void SetScreenSleepTimeout(int seconds) {
  s_sleepState->timeout = seconds;
  UpdateSleepPermission();
}
void ReportWindowState(WindowState state) {
  s_sleepState->window = state;
  UpdateSleepPermission();
}
void SetKeepAwakeUnfocused(bool keepsAwake) {
  s_sleepState->keepsAwakeUnfocused = keepsAwake;
  UpdateSleepPermission();
}

void RequestAttention() {
  if (s_desktop->requestAttention) s_desktop->requestAttention();
}

bool OpenAddress(const std::string& address) {
  if (!IsSafeAddress(address)) {
    LogWarning("Refused to open an address that isn't a web page");
    return false;
  }
  // The function is tested first, because calling an empty std::function throws an exception.
  return s_desktop->openAddress && s_desktop->openAddress(address);
}

std::string ShowNotification(const std::string& title, const std::string& text) {
  return s_desktop->showNotification ? s_desktop->showNotification(title, text) : "";
}
void WithdrawNotification(const std::string& id) {
  if (s_desktop->withdrawNotification) s_desktop->withdrawNotification(id);
}

void SetDesktop(Desktop desktop) { s_desktop.Get() = std::move(desktop); }

// The functions keep the window's ID instead of a pointer, so they may be called after the window
// is gone.
Desktop SystemDesktop(std::uint32_t window) {
  return {.setSleepAllowed = [=](bool allowed) { SetScreenSleepAllowed(allowed, window); },
          .openAddress =
              [](const std::string& address) {
                return IsXdgOpenInstalled() && SDL_OpenURL(address.c_str()) == 0;
              },
          .showNotification = Notifications::Show,
          .withdrawNotification = Notifications::Withdraw,
          .requestAttention =
              [=] {
                // SDL returns null for the ID of a destroyed window, and the request is then
                // dropped.
                if (SDL_Window* found = SDL_GetWindowFromID(window))
                  SDL_FlashWindow(found, SDL_FLASH_UNTIL_FOCUSED);
              }};
}

}  // namespace Engine
