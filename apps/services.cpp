#include "services.h"

#include <unistd.h>

#include <atomic>
#include <chrono>
#include <CLI/CLI.hpp>
#include <csignal>
#include <cstdio>
#include <exception>
#include <filesystem>
#include <optional>
#include <string>
#include <system_error>
#include <vector>

#include "bots/bots.h"
#include "engine/device/assets.h"
#include "engine/device/user_data.h"
#include "engine/device/zoned_time.h"
#include "engine/format.h"
#include "engine/log.h"
#include "services/ban_socket.h"
#include "services/own_addresses.h"
#include "services/server.h"
#include "services/services.h"
#include "services/summarizing_log.h"

using Engine::Format, Engine::Log, Engine::LogLines;

static std::atomic<bool> s_isStopRequested = false;

/// Opens the accounts of a stopped server. Throws if there are none, instead of creating them.
static Viza::Services OpenForMaintenance(Viza::ServicesSettings settings) {
  std::error_code error;  // set if the folder can't be read; opening the accounts then reports the reason
  if (!std::filesystem::exists(settings.dataFolder / "accounts.db", error) && !error)
    throw std::runtime_error("There are no accounts in " + settings.dataFolder.string() +
                             ". Name the server's data folder with --data.");
  settings.dataUse = Viza::DataUse::Maintenance;
  return Viza::Services(settings);
}

/// Passes the request to the running server, or changes the accounts of a stopped one. `option` is for the
/// error message.
static void SaveBan(const Viza::ServicesSettings& settings, const std::string& option,
                    const Viza::BanRequest& ban) {
  std::optional<bool> isKnownPlayer = Viza::BanSocket::Send(settings.dataFolder, ban);
  if (!isKnownPlayer)
    isKnownPlayer = OpenForMaintenance(settings).GetAccountService().Ban(ban.player, ban.reason, ban.until);
  if (!*isKnownPlayer)
    throw std::runtime_error(option + ": there is no player with the id " + ban.player + " in " +
                             settings.dataFolder.string());
}

static void Ban(const Viza::ServicesSettings& settings, const std::string& player, const std::string& until,
                const std::string& reason) {
  const bool isPermanent = until == Viza::kPermanentBan;
  const auto end = Engine::FromIso8601(until + "Z");
  if (!isPermanent && !end)
    throw std::runtime_error("--until: " + until +
                             " isn't a date. Write it like 2030-12-31T23:59:59, in UTC");
  if (end && end->utc <= std::chrono::system_clock::now())
    throw std::runtime_error("--until: " + until + " is in the past. To lift a ban, use --unban " + player);
  SaveBan(settings, "--ban", {player, reason, until});
  Log(Format("Banned {0} {1}. Data folder: {2}", player,
             isPermanent ? "permanently" : "until " + until + " (UTC)", settings.dataFolder.string()));
}

static void Unban(const Viza::ServicesSettings& settings, const std::string& player) {
  SaveBan(settings, "--unban", {.player = player, .reason = "", .until = ""});
  Log(Format("{0} is no longer banned. Data folder: {1}", player, settings.dataFolder.string()));
}

/// Prints the address and port on which the server listens, and how other players can connect.
static void PrintAddresses(const Viza::ServerSettings& settings, int port) {
  Log(Format("Listening on {0}, port {1} (TCP and UDP). Data folder: {2}", settings.address, port,
             settings.services.dataFolder.string()));
  if (settings.address.starts_with("127.") || settings.address == "::1")
    std::puts("Other machines can't connect. To allow that, add --address 0.0.0.0");
  const bool listensOnAllAddresses = settings.address == "0.0.0.0" || settings.address == "::";
  for (const std::string& address :
       listensOnAllAddresses ? Viza::GetOwnAddresses() : std::vector<std::string>())
    Log(Format("Players connect with: tower-quorin --services http://{0}:{1}", address, port));
  std::fflush(stdout);
}

/// Runs the server until it receives a signal to stop.
static void Serve(const Viza::ServerSettings& settings, int secondsUntilBot, const std::string& content) {
  bool isSaved = false;
  {
    Viza::Server server(settings);
    std::optional<Viza::Bots> bots;
    if (secondsUntilBot > 0)
      bots.emplace(server.GetEmbeddedServices(), secondsUntilBot, Viza::LogSink(), content).StartThread();
    PrintAddresses(settings, server.Port());
    server.Run(s_isStopRequested);
    isSaved = server.GetEmbeddedServices().GetServices().WasLastSaveSuccessful();
  }
  if (isatty(STDOUT_FILENO)) std::puts("");  // the terminal has printed "^C" in the current line
  std::puts(isSaved ? "Stopped. The accounts are saved." : "Stopped. The last changes could not be saved.");
}

/// An installed server can be started from any folder, so it has a fixed place for its accounts.
static std::string DefaultDataFolder() {
  return Engine::GetAssetFolders().isInstalled ? Engine::UserDataFolder() / "tower-quorin/server" : "data";
}

int RunServer(int count, char** arguments) {
  Viza::ServerSettings settings;
  settings.services = {.generatedContentFolder = Engine::GetAssetFolders().built,
                       .durability = Viza::Durability::LosesNothing};
  int secondsUntilBot = 6;
  std::string data = DefaultDataFolder(), content = Engine::GetAssetFolders().source / "content", seasonPass;

  CLI::App program("The server of Tower Quorin: accounts, rooms, clans and the shop.",
                   std::filesystem::path(arguments[0]).filename());
  program.get_formatter()->column_width(26);
  // These limits count connections. A player can have two: one for their room and one for the chat.
  const int maxPlayers = static_cast<int>(Viza::UdpServer::kMaxClients) / 2;
  const int maxPlayersPerAddress = Viza::UdpServer::kMaxClientsPerAddress / 2;
  program.footer(Format("Limits: {0} players at the same time, {1} of them from the same IP address.\n",
                        maxPlayers, maxPlayersPerAddress) +
                 "One processor core can handle about 1,000 duels, or 9,000 requests per second.");
  program.add_option("--data", data, "Folder for accounts and backups\n(default: " + data + ")")
      ->option_text("FOLDER");
  program
      .add_option("--content", content,
                  "Folder with the content: prices, quests, dungeons …\n(default: " + content + ")")
      ->option_text("FOLDER")
      ->check(CLI::ExistingDirectory);
  program
      .add_option("--address", settings.address,
                  "Address to listen on (default: this machine only).\n"
                  "Use 0.0.0.0 for all IPv4 addresses, or :: to add IPv6")
      ->option_text("IP");
  program
      .add_option("--port", settings.port,
                  "Port to listen on, over TCP and UDP (default: 8420).\n"
                  "0 picks a free one")
      ->option_text("N")
      ->check(CLI::Range(0, 65535));
  program
      .add_option("--season-pass", seasonPass,
                  "Gives all players the season pass.\n"
                  "They keep it until the season ends")
      ->option_text("free")
      ->check(CLI::IsMember({"free"}));
  program
      .add_option("--bot-after", secondsUntilBot,
                  "Time until a bot replaces a missing opponent (default: 6). 0: never")
      ->option_text("SECONDS")
      ->check(CLI::Range(0, 255));
  std::string log;
  program
      .add_option("--log", log,
                  "Writes the complete log to the terminal (default: only problems, and\n"
                  "who joins, plays or leaves)")
      ->option_text("console")
      ->check(CLI::IsMember({"console"}));
  std::string bannedId, until(Viza::kPermanentBan), reason = "Unfair play";
  const CLI::Option* banOption =
      program
          .add_option("--ban", bannedId,
                      "Bans the player with this id, and exits.\n"
                      "The server prints the id after the player's name")
          ->option_text("ID")
          ->excludes("--address", "--port", "--season-pass", "--bot-after", "--log");
  program.add_option("--until", until, "End of the ban in UTC, such as 2030-12-31T23:59:59 (default: never)")
      ->option_text("DATE")
      ->needs("--ban");
  program.add_option("--reason", reason, "Reason that the player sees (default: \"Unfair play\")")
      ->option_text("TEXT")
      ->needs("--ban");
  std::string unbannedId;
  const CLI::Option* unbanOption =
      program.add_option("--unban", unbannedId, "Lifts the ban of a player, and exits")
          ->option_text("ID")
          ->excludes("--address", "--port", "--season-pass", "--bot-after", "--log", "--ban");
  CLI11_PARSE(program, count, arguments);
  // An empty path would keep the accounts in memory only.
  settings.services.dataFolder = data.empty() ? DefaultDataFolder() : data;
  settings.services.content = content;
  settings.services.isSeasonPassFree = !seasonPass.empty();
  settings.services.logSink =
      Viza::CreateConsoleLog(log.empty() ? Engine::LogLevel::Warning : Engine::LogLevel::Info);
  settings.services.activityLogSink = Viza::CreateConsoleLog(Engine::LogLevel::Info);

  for (const int signal : {SIGINT, SIGTERM}) std::signal(signal, [](int) { s_isStopRequested = true; });
  try {
    if (banOption->count() > 0) return Ban(settings.services, bannedId, until, reason), 0;
    if (unbanOption->count() > 0) return Unban(settings.services, unbannedId), 0;
    Serve(settings, secondsUntilBot, content);
    return 0;
  } catch (const std::exception& error) {
    LogLines(Engine::LogLevel::Error, error.what());
    return 1;
  }
}
