// Opens the game's window. The services answer in the same process.
#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <exception>

#include "engine/device/screen.h"
#include "engine/draw/window.h"
#include "engine/stage.h"
#include "engine/world.h"
#include "services/embedded_services.h"

/// Where this player's program keeps its files: --data FOLDER, or the desktop's usual place.
static std::filesystem::path DataFolder(const std::vector<std::string>& arguments) {
  for (std::size_t i = 0; i + 1 < arguments.size(); ++i)
    if (arguments[i] == "--data") return arguments[i + 1];
  if (const char* data = std::getenv("XDG_DATA_HOME"); data && *data) return std::filesystem::path(data) / "tower-quorin";
  const char* home = std::getenv("HOME");
  return std::filesystem::path(home && *home ? home : ".") / ".local/share/tower-quorin";
}

static void StepServices(Viza::EmbeddedServices& services) {
  using namespace std::chrono;
  services.Step(duration_cast<milliseconds>(steady_clock::now().time_since_epoch()).count(),
                duration_cast<seconds>(system_clock::now().time_since_epoch()).count());
}

static void Play(const std::vector<std::string>& arguments) {
  const std::filesystem::path data = DataFolder(arguments);
  Viza::EmbeddedServices services({.dataFolder = data / "services", .content = ASSETS_SOURCE "/content"});
  Engine::World world({.dataFolder = data / "player", .arguments = arguments});
  services.Connect(world);
  const Engine::World::Scope scope(world);
  Engine::SetDesktop(Engine::SystemDesktop());
  Engine::Window window("Tower Quorin");
  window.beforeFrame = [&] { StepServices(services); };
  world.GetStage().LoadScene("HomeScene");
  window.Run(world);
}

int main(int count, char** arguments) {
  try {
    Play({arguments + 1, arguments + count});
  } catch (const std::exception& e) {
    std::fprintf(stderr, "%s. `make test` runs without one, `make picture OF=popups/AlertPopup` draws a screen.\n",
                 e.what());
    return 1;
  }
}
