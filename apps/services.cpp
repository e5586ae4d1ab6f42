#include <atomic>
#include <csignal>
#include <cstdio>
#include <exception>
#include <string_view>

#include "bots/bots.h"
#include "engine/read_number.h"
#include "services/server.h"

static std::atomic<bool> s_end = false;

static int Usage() {
  std::fputs(
      "services [--data FOLDER] [--content FOLDER] [--address IP] [--port N]\n"
      "         [--season-pass free] [--bot-after SECONDS]\n"
      "Answers Tower Quorin's accounts, functions and rooms. Without --address, only on this machine.\n",
      stderr);
  return 2;
}

int main(int count, char** arguments) {
  Viza::ServerSettings settings;
  settings.services = {.dataFolder = "data",
                       .content = ASSETS_SOURCE "/content",
                       .built = ASSETS_BUILT,
                       .durability = Viza::Durability::LosesNothing};
  int secondsUntilBot = 6;
  for (int i = 1; i < count; i += 2) {
    const std::string_view name = arguments[i];
    if (name == "--help") {
      Usage();
      return 0;
    }
    if (i + 1 == count) return Usage();
    const std::string_view value = arguments[i + 1];
    if (name == "--data") {
      settings.services.dataFolder = value;
    } else if (name == "--content") {
      settings.services.content = value;
    } else if (name == "--address") {
      settings.address = value;
    } else if (name == "--season-pass" && value == "free") {
      settings.services.isSeasonPassFree = true;
    } else if (name == "--bot-after") {
      const auto seconds = Engine::ReadNumber<std::uint8_t>(value);
      if (!seconds) return Usage();
      secondsUntilBot = *seconds;
    } else if (name == "--port") {
      const auto port = Engine::ReadNumber<std::uint16_t>(value);
      if (!port) return Usage();
      settings.port = *port;
    } else {
      return Usage();
    }
  }
  for (const int signal : {SIGINT, SIGTERM}) std::signal(signal, [](int) { s_end = true; });
  try {
    Viza::Server server(settings);
    std::optional<Viza::Bots> bots;
    if (secondsUntilBot > 0) bots.emplace(server.Answering(), secondsUntilBot);
    std::printf("Listening on %s, port %d. Data in %s\n", settings.address.c_str(), server.Port(),
                settings.services.dataFolder.c_str());
    std::fflush(stdout);
    server.Run(s_end);
    return 0;
  } catch (const std::exception& error) {
    std::fprintf(stderr, "%s\n", error.what());
    return 1;
  }
}
