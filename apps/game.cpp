// Opens the game's window. Without --services, the server runs inside this program.
#include <malloc.h>

#include <chrono>
#include <CLI/CLI.hpp>
#include <cmath>
#include <cstdlib>
#include <exception>
#include <filesystem>

#include "battle/scene/game_scene.h"
#include "bots/bots.h"
#include "core/scenes/spotlight.h"
#include "engine/device/assets.h"
#include "engine/device/screen.h"
#include "engine/device/user_data.h"
#include "engine/device/web.h"
#include "engine/draw/fonts.h"
#include "engine/draw/window.h"
#include "engine/format.h"
#include "engine/log_file.h"
#include "engine/stage.h"
#include "engine/templates.h"
#include "engine/world.h"
#include "online/platform/push_service.h"
#include "online/rooms/room_client.h"
#include "player/session/remote_services.h"
#include "rules/global_common.h"
#include "services.h"
#include "services/embedded_services.h"
#include "texts/failures.h"
#include "texts/languages.h"
#include "texts/localization_manager.h"
#include "texts/session.h"
#include "texts/text_getter.h"
#include "tools/debug_ui.h"

using Engine::LogLines;

struct Options {
  std::string dataFolder, language, serverUrl, seasonPass, log;
  std::string scene = "HomeScene";
  bool showsDebugUI = false;
};

static void AddOptions(CLI::App& program, Options& options) {
  std::vector<std::string> languages;
  std::string listed;
  for (const Viza::LanguageInfo& language : Viza::Languages()) {
    languages.emplace_back(language.systemLocales[0]);
    listed += (listed.empty() ? "" : ", ") + languages.back();
  }
  program.get_formatter()->column_width(22);
  program
      .add_option("--data", options.dataFolder, "Folder of the player. Use another folder for another player")
      ->option_text("FOLDER");
  program
      .add_option("--language", options.language,
                  "Language of a new player (default: the system's):\n" + listed)
      ->option_text("CODE")
      ->check(CLI::IsMember(languages));
  program
      .add_option("--services", options.serverUrl,
                  "Server to play on, such as http://HOST:8420\n"
                  "(default: alone, against bots)")
      ->option_text("URL");
  program
      .add_option("--season-pass", options.seasonPass,
                  "Gives you the season pass. You keep it until the season ends")
      ->option_text("free")
      ->check(CLI::IsMember({"free"}))
      ->excludes("--services");
  program
      .add_option("--log", options.log,
                  "Writes the log to the terminal instead of log.txt in the data folder")
      ->option_text("console")
      ->check(CLI::IsMember({"console"}));
  program
      .add_option("--scene", options.scene,
                  "For developers: the first scene. InGameBalanceReady (test battles),\n"
                  "TowerBalanceScene (measures towers), AuthScene (sign-in), OnboardingScene (guides),\n"
                  "TestRedBadgeScene, TestAttendancePopupScene")
      ->option_text("NAME");
  program.add_flag("--debug", options.showsDebugUI,
                   "Shows in battles which game is the master, and the quality of the connections");
}

/// Returns the folder for the game's files: --data, or the desktop's default.
static std::filesystem::path DataFolder(const Options& options) {
  if (!options.dataFolder.empty()) return options.dataFolder;
  return Engine::UserDataFolder() / "tower-quorin";
}

/// Returns the settings of the player's world. --language only affects players without a saved language.
static Engine::WorldSettings CreateWorldSettings(const Options& options) {
  Engine::WorldSettings settings{.dataFolder = DataFolder(options) / "player"};
  if (!options.language.empty()) settings.arguments = {"--language", options.language};
  return settings;
}

/// Shows in the player's language why the game can't start, in a window and on the terminal.
static void ShowStartError(const Options& options, Viza::Texts::TextGetter reason) {
  Engine::World world(CreateWorldSettings(options));
  const Engine::World::Scope scope(world);
  Viza::LocalizationManager::SetupTextData(Viza::LocalizationManager::GetInitialLanguage());
  const std::string text(reason());
  LogLines(Engine::LogLevel::Error, text);
  Engine::ShowErrorMessage("Tower Quorin", text.c_str());
}

/// Tells players which package to install if the texts of their language can't be displayed.
static void ReportMissingFont() {
  const std::string_view package = Engine::FindMissingFontPackage(
      Viza::LocalizationManager::GetLanguageText(Viza::LocalizationManager::GetInitialLanguage()));
  if (package.empty()) return;
  // In English, because the message needs a font too.
  const std::string text = Engine::Format(
      "Texts can't be displayed, because a font is missing. Install the package {0}.", package);
  LogLines(Engine::LogLevel::Error, text);
  Engine::ShowErrorMessage("Tower Quorin", text.c_str());
}

/// Returns the time in seconds, on a clock that stops while the machine is asleep.
static double UptimeSeconds() {
  using namespace std::chrono;
  return duration<double>(steady_clock::now().time_since_epoch()).count();
}

static void StepServices(Viza::EmbeddedServices& services) {
  using namespace std::chrono;
  services.Step(std::llround(UptimeSeconds() * 1'000),
                duration_cast<seconds>(system_clock::now().time_since_epoch()).count());
}

static void Play(const Options& options) {
  const std::filesystem::path dataFolder = DataFolder(options);
  const Engine::LogSink log =
      options.log.empty() ? Engine::OpenLogFile(dataFolder / "log.txt") : Engine::LogSink();
  std::optional<Viza::EmbeddedServices> services;  // must outlive `world`, which uses it
  if (options.serverUrl.empty())
    services.emplace(Viza::ServicesSettings{.dataFolder = dataFolder / "services",
                                            .content = Engine::GetAssetFolders().source / "content",
                                            .generatedContentFolder = Engine::GetAssetFolders().built,
                                            .isSeasonPassFree = !options.seasonPass.empty(),
                                            .logSink = log});
  std::optional<Viza::Bots> bots;
  // No other player can join this server. So a bot joins a player who has waited alone for 2 seconds.
  if (services) bots.emplace(*services, 2, log);
  Engine::World world(CreateWorldSettings(options));
  const Engine::World::Scope scope(world);
  if (!Engine::HasTemplate("scenes/" + options.scene))
    throw std::runtime_error("--scene: there is no assets/templates/scenes/" + options.scene + ".xml");
  ReportMissingFont();  // before the log moves from the terminal to a file
  Engine::SetLogSink(log);
  // On Wayland, desktops look for the window's icon in the desktop entry of this name.
  if (Engine::GetAssetFolders().isInstalled) setenv("SDL_VIDEO_WAYLAND_WMCLASS", "tower-quorin", false);
  Engine::Window window("Tower Quorin");
  Engine::SetDesktop(Engine::SystemDesktop(window.Id()));
  if (services) {
    services->Connect(world);
    services->StartDecksPageServer(world);
    Viza::GlobalCommon::hasEmbeddedServer = true;
    window.now = UptimeSeconds;
    window.beforeFrame = [&] { StepServices(*services); };
  } else {
    Viza::UseRemoteServer(options.serverUrl);
    window.beforeFrame = Viza::ReportPresence;
  }
  window.canRunSlowlyUnfocused = [&] { return world.GetStage().SceneName() == "MainScene"; };
  window.runsWhenMinimised = Viza::GameScene::IsWaitingForBattle;
  window.whileFramesPaused = [&](double seconds) {
    Viza::RoomClient::Instance().KeepAlive(seconds);
    if (services) {
      StepServices(*services);  // also runs the bots
    } else {
      Viza::ReportPresence();
      Engine::DeliverWebReplies();  // also continues unfinished requests
    }
    Viza::PushService::Instance().ShowDueNotifications();
  };
  window.confirmClose = [] {
    Viza::BaseScene* scene = Viza::Spotlight::sceneCommand();
    return !scene || scene->RequestClose();
  };
  world.GetStage().LoadScene(options.scene);
  if (options.showsDebugUI) Viza::DebugUI::Open();
  window.Run(world);
  if (!services) Engine::WaitForDetachedRequests(2);
}

int main(int count, char** arguments) {
  const std::string name = std::filesystem::path(arguments[0]).filename();
  // The server is the same program with another name, so that the package contains their code only once.
  if (name == "services" || name == "tower-quorin-server") return RunServer(count, arguments);
  CLI::App program("Tower Quorin: a tower-defence duel played with dice.", name);
  Options options;
  AddOptions(program, options);
  CLI11_PARSE(program, count, arguments);
  // Returns the memory of large pictures to the system as soon as they are freed
  mallopt(M_MMAP_THRESHOLD, 128 * 1024);
  constexpr int kErrorShownExitCode = 3;  // `make play` then adds no error to the message
  try {
    Play(options);
  } catch (const Engine::NoDisplay& e) {
    LogLines(Engine::LogLevel::Error, std::string(e.what()) + ".");
    return kErrorShownExitCode;
  } catch (const Viza::GameIsRunning&) {
    ShowStartError(options, Viza::Texts::alreadyRunningText);
    return kErrorShownExitCode;
  } catch (const Viza::DiskFull&) {
    ShowStartError(options, Viza::Texts::diskFullText);
    return kErrorShownExitCode;
  } catch (const std::exception& e) {
    LogLines(Engine::LogLevel::Error, e.what());
    Engine::ShowErrorMessage("Tower Quorin", e.what());
    return 1;
  }
}
