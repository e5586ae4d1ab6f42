// Opens the game's window. Unless told where its services are, it answers itself.
#include <malloc.h>

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <exception>

#include "bots/bots.h"
#include "engine/device/application.h"
#include "engine/device/screen.h"
#include "engine/device/web.h"
#include "engine/draw/window.h"
#include "engine/log_file.h"
#include "engine/stage.h"
#include "engine/templates.h"
#include "engine/world.h"
#include "online/rooms/room_client.h"
#include "player/session/remote_services.h"
#include "services/embedded_services.h"
#include "tools/debug_ui.h"

using Arguments = std::vector<std::string>;

static constexpr const char* kUsage =
    "game [--data FOLDER] [--language CODE] [--services http://HOST:PORT] [--log console] [--scene NAME] "
    "[--debug]\n"
    "  --data      where the player's files lie; another folder is another player\n"
    "  --language  en, de, es, fr, ja, ko, pt, ru, zh_CN or zh_TW for a new player; otherwise the system's\n"
    "  --services  a `services` program that others play on too; otherwise the game answers itself\n"
    "  --log       what happens, on the console instead of in log.txt in the data folder\n"
    "  --scene     begins elsewhere than with the title. For developers: InGameBalanceReady (test battles),\n"
    "              AuthScene (the sign-in), TestRedBadgeScene, TestAttendancePopupScene\n"
    "  --debug     shows in battles who is master and how good the connections are\n";

/// Where this player's program keeps its files: --data FOLDER, or the desktop's usual place.
static std::filesystem::path DataFolder(const Arguments& arguments) {
  if (const auto folder = Engine::ArgumentAfter("--data", arguments).value_or(""); !folder.empty())
    return folder;
  if (const char* data = std::getenv("XDG_DATA_HOME"); data && *data)
    return std::filesystem::path(data) / "tower-quorin";
  const char* home = std::getenv("HOME");
  return std::filesystem::path(home && *home ? home : ".") / ".local/share/tower-quorin";
}

static void StepServices(Viza::EmbeddedServices& services) {
  using namespace std::chrono;
  services.Step(duration_cast<milliseconds>(steady_clock::now().time_since_epoch()).count(),
                duration_cast<seconds>(system_clock::now().time_since_epoch()).count());
}

static void Play(const Arguments& arguments) {
  const std::filesystem::path data = DataFolder(arguments);
  const bool isTalkative = Engine::ArgumentAfter("--log", arguments) == "console";
  const Engine::LogSink log = isTalkative ? Engine::LogSink() : Engine::LogIntoFile(data / "log.txt");
  // http://HOST:PORT of a `services` program
  const std::string elsewhere = Engine::ArgumentAfter("--services", arguments).value_or("");
  std::optional<Viza::EmbeddedServices> services;  // outlive the world, which asks them
  if (elsewhere.empty())
    services.emplace(Viza::ServicesSettings{.dataFolder = data / "services",
                                            .content = ASSETS_SOURCE "/content",
                                            .built = ASSETS_BUILT,
                                            .log = log});
  std::optional<Viza::Bots> bots;
  if (services) bots.emplace(*services, 2, log);  // nobody else can come
  Engine::World world({.dataFolder = data / "player", .arguments = arguments});
  const Engine::World::Scope scope(world);
  const std::string scene = Engine::ArgumentAfter("--scene", arguments).value_or("HomeScene");
  if (!Engine::HasTemplate("scenes/" + scene))
    throw std::runtime_error("assets/templates/scenes/ has no " + scene);
  Engine::SetLogSink(log);
  Engine::SetDesktop(Engine::SystemDesktop());
  Engine::Window window("Tower Quorin");
  if (services) {
    services->Connect(world);
    services->OpenToBrowser(world);
    window.beforeFrame = [&] { StepServices(*services); };
  } else {
    Viza::ConnectToServices(elsewhere);
  }
  window.whileMinimised = [&](double seconds) {
    Viza::RoomClient::Instance().KeepAlive(seconds);
    if (services) StepServices(*services);  // the bot plays on
  };
  world.GetStage().LoadScene(scene);
  if (std::ranges::count(arguments, "--debug") > 0) Viza::DebugUI::Open();
  window.Run(world);
  if (!services) Engine::FinishForgotten(2);
}

int main(int count, char** arguments) {
  const Arguments given(arguments + 1, arguments + count);
  if (std::ranges::count(given, "--help") > 0) {
    std::fputs(kUsage, stdout);
    return 0;
  }
  mallopt(M_MMAP_THRESHOLD, 128 * 1024);  // pictures come and go: each gives its memory back at once
  try {
    Play(given);
  } catch (const Engine::NoDisplay& e) {
    std::fprintf(stderr,
                 "%s. `make test` runs without one, `make picture OF=popups/AlertPopup` draws a screen.\n",
                 e.what());
    return 3;  // tells `make play` that all is said
  } catch (const std::exception& e) {
    std::fprintf(stderr, "%s\n", e.what());
    return 1;
  }
}
