#pragma once
#include <cstdint>

namespace Engine {

/// Sets whether the desktop may turn the screen off, and lock it, while there is no input. `windowId`: the ID
/// of the game's window.
void SetScreenSleepAllowed(bool allowed, std::uint32_t windowId);

}  // namespace Engine
