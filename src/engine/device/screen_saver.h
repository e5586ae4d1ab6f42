#pragma once

namespace Engine {

/// Sets whether the desktop may turn the screen off, and lock it, while there is no input.
void SetScreenSleepAllowed(bool allowed);

}  // namespace Engine
