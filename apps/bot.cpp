// A bot that plays quick matches against whoever comes, one after another, at the services of somebody else.
#include <algorithm>
#include <chrono>
#include <cstdio>
#include <exception>
#include <thread>

#include "bots/bot_client.h"
#include "bots/bot_outfit.h"
#include "engine/device/application.h"
#include "engine/log.h"
#include "player/session/remote_services.h"
#include "rules/constants/bots.h"
#include "rules/global_common.h"
#include "rules/random_number_gen.h"

using namespace Viza;

static constexpr const char* kUsage =
    "bot [--services http://HOST:PORT] [-id ID] [-config FILE] [-deck FILE]\n"
    "Plays with what its account has, as any player. The bots that `services` brings have decks of their\n"
    "opponents' strength.\n"
    "  -id      which bot of the configuration\n"
    "  -config  a path, or a file in assets/content/bots/; so is -deck\n";

/// The later its name stands in the list, the stronger it claims to be.
static void Introduce(BotClient& client, const std::vector<std::string>& names) {
  const auto count = static_cast<int>(names.size());
  const int chosen = RandomNumberGen::Next(count);
  client.nickName = names[static_cast<std::size_t>(chosen)];
  client.trophy = Constants::minBotTrophy + RandomNumberGen::Next(Constants::maxBotTrophyRandomDiff) +
                  chosen * (Constants::maxBotTrophy - Constants::minBotTrophy) / count;
  std::printf("Selected Nick : %s (%d)\n", client.nickName.c_str(), client.trophy);
  std::fflush(stdout);
}

static void PlayOneMatch(const std::string& services, const std::string& id,
                         const std::shared_ptr<const BotKnowledge>& knowledge) {
  using namespace std::chrono;
  constexpr milliseconds kFrame{20};
  constexpr minutes kLongestSearch{5};  // something may be stuck: it begins anew
  World world({.dataFolder = {}});
  const World::Scope scope(world);
  ConnectToServices(services);
  BotClient& client = BotClient::Begin(Application::current->deviceId + " bot " + id);  // nobody can guess it
  client.outfit = std::make_shared<BotOutfit>(knowledge);
  client.region = knowledge->botData.region;
  client.accountName = knowledge->botData.initialNickName;
  Introduce(client, knowledge->nickNames);
  const auto start = steady_clock::now();
  for (auto next = start; !client.HasEnded(); next += kFrame) {
    if (!client.HasBegunBattle() && next > start + kLongestSearch) return;
    world.RunFrame(0.02f);
    std::this_thread::sleep_until(next);
  }
}

int main(int count, char** arguments) {
  const std::vector<std::string> given(arguments + 1, arguments + count);
  if (std::ranges::count(given, "--help") > 0) {
    std::fputs(kUsage, stdout);
    return 0;
  }
  const auto option = [&](const char* name, std::string_view otherwise) {
    return std::string(Engine::ArgumentAfter(name, given).value_or(std::string(otherwise)));
  };
  try {
    const std::string id = option("-id", "0");
    const auto knowledge =
        BotKnowledge::Read(id, option("-config", "default-config.json"), option("-deck", "botDecks.json"));
    while (true) {
      PlayOneMatch(option("--services", GlobalCommon::LocalServices), id, knowledge);
      std::this_thread::sleep_for(std::chrono::seconds(5));
    }
  } catch (const std::exception& error) {
    std::fprintf(stderr, "%s\n%s", error.what(), kUsage);
    return 1;
  }
}
