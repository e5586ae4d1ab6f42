#pragma once

struct SDL_Window;

namespace Engine {

/// Prepares for the end of the desktop session. From now on, SDL_QUIT means that the program must end at
/// once: it was sent a signal, or has lost its display server. When the player closes the window, only
/// SDL_WINDOWEVENT_CLOSE is sent. `isXServerLost` becomes true if the lost server was an X server. Don't let
/// SDL destroy the window then, because it would wait forever for the server's reply.
void InstallSessionEndHandlers(SDL_Window* window, bool& isXServerLost);

/// Undoes a part of InstallSessionEndHandlers(): from now on, the program ends at once if it loses its X
/// server.
void StopHandlingXServerLoss(SDL_Window* window);

/// Asks the desktop to bring the window to the front, on X11 also from another workspace.
void BringToFront(SDL_Window* window);

}  // namespace Engine
