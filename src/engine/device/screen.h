#pragma once
#include <functional>
#include <string>

namespace Engine {

/// Seconds without a touch after which the screen may sleep.
inline constexpr int kNeverSleeps = -1, kSystemSleeps = -2;
int ScreenSleepTimeout();
void SetScreenSleepTimeout(int seconds);

/// Shows a web page, or the game's page in the store, outside the game. Any other address is refused.
bool OpenAddress(const std::string& address);

/// What the desktop does for a world that is shown on it. A world without a window has none.
struct Desktop {
  std::function<void(bool allowed)> allowSleep;
  std::function<bool(const std::string& address)> open;
};
void SetDesktop(Desktop desktop);
/// The real one, for the world in the window.
Desktop SystemDesktop();

}  // namespace Engine
