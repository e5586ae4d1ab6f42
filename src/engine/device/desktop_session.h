#pragma once

struct SDL_Window;

namespace Engine {

/// From now on, SDL_QUIT means that the program must end at once, because it was sent a signal or has lost
/// its display server. When the player closes the window, only SDL_WINDOWEVENT_CLOSE is sent. `isServerLost`
/// becomes true if the lost server was an X server. SDL then can't destroy the window, because it would wait
/// forever for the server's reply.
void FollowSession(SDL_Window* window, bool& isServerLost);

/// From now on the program exits if it loses its X server.
void LeaveSession(SDL_Window* window);

/// Shows the window to the player, also when it is minimised or on another workspace.
void BringForward(SDL_Window* window);

}  // namespace Engine
