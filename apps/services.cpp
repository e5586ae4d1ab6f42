#include <atomic>
#include <CLI/CLI.hpp>
#include <csignal>
#include <cstdio>
#include <exception>
#include <optional>
#include <string>
#include <vector>

#include "bots/bots.h"
#include "engine/device/zoned_time.h"
#include "engine/format.h"
#include "services/own_addresses.h"
#include "services/server.h"
#include "services/services.h"

static std::atomic<bool> s_end = false;

/// Bans a player. The server must be stopped.
static void Ban(Viza::ServicesSettings settings, const std::string& player, const std::string& until,
                const std::string& reason) {
  settings.dataUse = Viza::DataUse::Maintenance;
  if (until != Viza::kForEver && !Engine::FromIso8601(until + "Z"))
    throw std::runtime_error("No such time: " + until + ". As in 2030-12-31T23:59:59, in UTC");
  if (!Viza::Services(settings).Accounts().Ban(player, reason, until))
    throw std::runtime_error("There is no player " + player);
  std::printf("%s is shut out. Until: %s\n", player.c_str(), until.c_str());
}

/// Prints the addresses for players, and the port for the firewall.
static void Greet(const Viza::ServerSettings& settings, int port) {
  std::printf("Listening on %s, port %d over TCP and UDP. Data in %s\n", settings.address.c_str(), port,
              settings.services.dataFolder.c_str());
  const bool isForAll = settings.address == "0.0.0.0" || settings.address == "::";
  for (const std::string& address : isForAll ? Viza::OwnAddresses() : std::vector<std::string>())
    std::printf("Others play here with --services http://%s:%d\n", address.c_str(), port);
  std::fflush(stdout);
}

int main(int count, char** arguments) {
  Viza::ServerSettings settings;
  settings.services = {.built = ASSETS_BUILT, .durability = Viza::Durability::LosesNothing};
  int secondsUntilBot = 6;
  std::string data = "data", content = ASSETS_SOURCE "/content", seasonPass;

  CLI::App program("Answers Tower Quorin's accounts, functions and rooms.", "services");
  program.get_formatter()->column_width(26);
  // A game can have two connections: one for its room and one for the clan's chat.
  const int games = static_cast<int>(Viza::NetworkRooms::kPlaces) / 2;
  const int ofOneAddress = Viza::NetworkRooms::kMostOfOneAddress / 2;
  program.footer(
      Engine::Format("{0} games can play at a time, {1} of them from one address, such as a school's.\n",
                     games, ofOneAddress) +
      "A core carries about 1,000 duels at once, or 9,000 calls a second; `make bench` measures yours.");
  program.add_option("--data", data, "Where it keeps them; otherwise data")->option_text("FOLDER");
  program.add_option("--content", content, "What the game holds: waves, prices, quests …")
      ->option_text("FOLDER")
      ->check(CLI::ExistingDirectory);
  program
      .add_option("--address", settings.address,
                  "Otherwise only this machine is answered; 0.0.0.0 lets all in,\n"
                  ":: those who come by IPv6 too")
      ->option_text("IP");
  program
      .add_option("--port", settings.port,
                  "Otherwise 8420; 0: any free one. A firewall must let it through\n"
                  "over both TCP and UDP")
      ->option_text("N")
      ->check(CLI::Range(0, 65535));
  program.add_option("--season-pass", seasonPass, "Everybody has the pass of the season")
      ->option_text("free")
      ->check(CLI::IsMember({"free"}));
  program
      .add_option("--bot-after", secondsUntilBot,
                  "Until a bot comes to who waits in vain; otherwise 6. 0: none comes")
      ->option_text("SECONDS")
      ->check(CLI::Range(0, 255));
  std::string banned, until(Viza::kForEver), reason = "Unfair play";
  const CLI::Option* ban =
      program.add_option("--ban", banned, "Shuts this player out instead, by the id that the settings show")
          ->option_text("PLAYER")
          ->excludes("--address", "--port", "--season-pass", "--bot-after");
  program
      .add_option("--until", until, "When the ban ends, in UTC as in 2030-12-31T23:59:59; otherwise never")
      ->option_text("DATE")
      ->needs("--ban");
  program.add_option("--reason", reason, "What the player reads; otherwise \"Unfair play\"")
      ->option_text("TEXT")
      ->needs("--ban");
  CLI11_PARSE(program, count, arguments);
  settings.services.dataFolder = data;
  settings.services.content = content;
  settings.services.isSeasonPassFree = !seasonPass.empty();

  for (const int signal : {SIGINT, SIGTERM}) std::signal(signal, [](int) { s_end = true; });
  try {
    if (ban->count() > 0) return Ban(settings.services, banned, until, reason), 0;
    Viza::Server server(settings);
    std::optional<Viza::Bots> bots;
    if (secondsUntilBot > 0)
      bots.emplace(server.Answering(), secondsUntilBot, Viza::LogSink(), content).LiveAside();
    Greet(settings, server.Port());
    server.Run(s_end);
    return 0;
  } catch (const std::exception& error) {
    std::fprintf(stderr, "%s\n", error.what());
    return 1;
  }
}
