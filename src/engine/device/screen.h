#pragma once
#include <cstdint>
#include <functional>
#include <string>

#include "engine/in_game.h"

namespace Engine {

/// Seconds without a touch after which the screen may sleep.
inline constexpr int kNeverSleeps = -1, kSystemSleeps = -2;
int ScreenSleepTimeout();
void SetScreenSleepTimeout(int seconds);

struct WindowState {
  bool isVisible = true, hasFocus = true;
};
/// `kNeverSleeps` only applies while the window has the focus, so that an unattended machine can lock itself.
void SetWindowState(WindowState state);
/// While something runs that players watch, `kNeverSleeps` also applies to a visible window without the
/// focus.
void KeepAwakeUnfocused(bool isWatched);

/// Marks the window in the taskbar until the player focuses it. Does nothing if it has the focus.
void RequestAttention();

/// Shows a web page, or the game's page in the store, outside the game. Any other address is refused.
bool OpenAddress(const std::string& address);

/// Shows a few words among the desktop's notifications. Its number; 0 when the desktop shows none.
std::uint32_t ShowNotification(const std::string& title, const std::string& text);
void WithdrawNotification(std::uint32_t number);

/// What the desktop does for a world that is shown on it. A world without a window has none.
struct Desktop {
  std::function<void(bool allowed)> allowSleep;
  std::function<bool(const std::string& address)> open;
  std::function<std::uint32_t(const std::string& title, const std::string& text)> notify;
  std::function<void(std::uint32_t number)> withdraw;
  std::function<void()> requestAttention;
};
void SetDesktop(Desktop desktop);
/// The real one, for the world in the window.
Desktop SystemDesktop();

}  // namespace Engine
