// Opens the game's window.
#include <cstdio>
#include <exception>

#include "engine/draw/window.h"
#include "engine/world.h"

int main() {
  try {
    Engine::World world;
    const Engine::World::Scope scope(world);
    Engine::Window window("Tower Quorin");
    window.Run(world);
  } catch (const std::exception& e) {
    std::fprintf(stderr,
                 "%s. `make test` runs without one, `make picture OF=popups/AlertPopup` draws a screen.\n",
                 e.what());
    return 1;
  }
}
