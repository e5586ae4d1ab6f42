#pragma once
#include <functional>
#include <string>

#include "engine/using_engine.h"

namespace Engine {

/// kNeverSleeps keeps the screen on while the player uses the game. With any other timeout, the system
/// decides when the screen turns off.
inline constexpr int kNeverSleeps = -1, kSystemSleepTimeout = -2;
int ScreenSleepTimeout();
void SetScreenSleepTimeout(int seconds);

struct WindowState {
  bool isVisible = true, hasFocus = true;
};
/// Reports a change of the window. Without the focus, `kNeverSleeps` has no effect, except after
/// SetKeepAwakeUnfocused(true).
void ReportWindowState(WindowState state);
/// Sets whether the player is watching something without touching it, such as a battle. Then `kNeverSleeps`
/// also applies to a visible window without the focus.
void SetKeepAwakeUnfocused(bool keepsAwake);

/// Marks the window in the taskbar until the player focuses it.
void RequestAttention();

/// Opens a web page, or a page of the app store, outside the game. Returns false if the address is of another
/// kind or can't be opened.
bool OpenAddress(const std::string& address);

/// Shows a notification on the desktop. Returns its ID, or an empty string if it couldn't be shown. The ID is
/// a single line. Other runs of the program can use it, too.
std::string ShowNotification(const std::string& title, const std::string& text);
void WithdrawNotification(const std::string& id);

/// The functions of the desktop that a world can use. A world has none until SetDesktop is called.
struct Desktop {
  std::function<void(bool allowed)> setSleepAllowed;
  std::function<bool(const std::string& address)> openAddress;
  std::function<std::string(const std::string& title, const std::string& text)> showNotification;
  std::function<void(const std::string& id)> withdrawNotification;
  std::function<void()> requestAttention;
};
void SetDesktop(Desktop desktop);
/// The real desktop, for the world with this window. The window is given by its ID, because the world
/// outlives it.
Desktop SystemDesktop(std::uint32_t window);

}  // namespace Engine
