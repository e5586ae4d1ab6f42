// A bot that plays one quick match after another on a server, like a player.
#include <sys/socket.h>
#include <sys/un.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <chrono>
#include <CLI/CLI.hpp>
#include <cstdio>
#include <exception>
#include <system_error>
#include <thread>

#include "bots/bot_client.h"
#include "bots/bot_persona.h"
#include "engine/device/application.h"
#include "player/session/remote_services.h"
#include "rules/global_common.h"

using namespace Viza;

/// Returns a text that distinguishes the bot's account from those of other bots on this machine. A second
/// program with the same account would disconnect the first. Each text is reserved by a socket, which the
/// system frees when the program ends.
static std::string ReserveAccountSuffix(const std::string& id) {
  for (int number = 1;; ++number) {
    sockaddr_un address{};
    address.sun_family = AF_UNIX;
    const std::string name = "tower-quorin bot " + std::to_string(number) + " " + id;
    // The zero in front makes it an abstract socket, without a file
    name.copy(address.sun_path + 1, sizeof address.sun_path - 1);
    const int reservedSocket = ::socket(AF_UNIX, SOCK_DGRAM | SOCK_CLOEXEC, 0);
    if (::bind(reservedSocket, reinterpret_cast<const sockaddr*>(&address), sizeof address) == 0)
      return " bot " + id + (number > 1 ? " " + std::to_string(number) : "");
    if (errno != EADDRINUSE)
      throw std::system_error(errno, std::generic_category(), "can't reserve an account");
    ::close(reservedSocket);
  }
}

static void PlayOneMatch(const std::string& services, const std::string& accountSuffix,
                         const std::shared_ptr<const BotContent>& botContent) {
  using namespace std::chrono;
  constexpr milliseconds kFrameInterval{20};
  constexpr minutes kSearchTimeout{5};  // after this, the bot starts a new search, in case something is stuck
  World world({.dataFolder = {}});
  const World::Scope scope(world);
  UseRemoteServer(services);
  // The bot signs in with this secret. It contains the device id, which is hard to guess. It is static so
  // that all matches use the same account: on a machine without an id, each world has a different device id.
  static const std::string secret = Application::current->deviceId + accountSuffix;
  BotClient& client = BotClient::Create(secret);
  client.persona = std::make_shared<BotPersona>(botContent);
  client.persona->ChooseNameAndTrophies();
  client.region = botContent->botData.region;
  client.accountNickname = botContent->botData.initialNickName;
  const auto start = steady_clock::now();
  for (auto nextFrameAt = start; !client.HasEnded(); nextFrameAt += kFrameInterval) {
    if (!client.HasBegunBattle() && nextFrameAt > start + kSearchTimeout) return;
    ReportPresence();
    world.RunFrame(0.02f);
    std::this_thread::sleep_until(nextFrameAt);
  }
}

/// Returns the arguments as CLI11 expects them. Allows -id, -config, -deck and -bts with a single dash, too.
/// At the end, without a value, they are ignored.
static std::vector<std::string> ReadArguments(int count, char** arguments) {
  std::vector<std::string> given(arguments + 1, arguments + count);
  const auto hasSingleDash = [](const std::string& argument) {
    return argument == "-id" || argument == "-config" || argument == "-deck" || argument == "-bts";
  };
  if (!given.empty() && hasSingleDash(given.back())) given.pop_back();
  for (std::string& argument : given)
    if (hasSingleDash(argument)) argument.insert(0, "-");
  std::ranges::reverse(given);  // CLI11 expects them in reverse order
  return given;
}

int main(int count, char** arguments) {
  CLI::App program(
      "Plays quick matches on a server, with an account of its own. The server only accepts a deck\n"
      "that this account owns, and shows its name and trophies. The server's bots are different:\n"
      "their decks match their opponents'.",
      "bot");
  program.get_formatter()->column_width(22);
  program.footer("-id, -config, -deck and -bts work too.");
  std::string services(GlobalCommon::LocalServerAddress);
  std::string id = "0", config = "default-config.json", decks = "botDecks.json",
              build = "empty build timestamp";
  program.add_option("--services", services, "Server to play on (default: port 8420 of this machine)")
      ->option_text("URL");
  program.add_option("--id", id, "Index of the bot in the configuration (default: 0)")->option_text("ID");
  program.add_option("--config", config, "Configuration: a path, or a file in assets/content/bots/")
      ->option_text("FILE");
  program
      .add_option("--deck", decks,
                  "Decks for when the server offers none: a path, or a file in assets/content/bots/")
      ->option_text("FILE");
  program.add_option("--bts", build, "Build time to print to the log")->option_text("TIME");
  try {
    program.parse(ReadArguments(count, arguments));
  } catch (const CLI::ParseError& error) {
    return program.exit(error);
  }
  // Prints each line immediately, even if the output is a file
  std::setvbuf(stdout, nullptr, _IOLBF, BUFSIZ);
  try {
    std::printf("Build Timestamp = %s\n", build.c_str());
    const auto botContent = BotContent::Read({id, config, decks});
    const std::string accountSuffix = ReserveAccountSuffix(id);
    while (true) {
      PlayOneMatch(services, accountSuffix, botContent);
      std::this_thread::sleep_for(std::chrono::seconds(5));
    }
  } catch (const std::exception& error) {
    std::fprintf(stderr, "%s\n", error.what());
    return 1;
  }
}
