#pragma once

namespace Engine {

/// May the screen sleep, and lock, when nobody touches anything?
void LetScreenSleep(bool allowed);

}  // namespace Engine
