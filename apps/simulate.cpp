// Lets bots play thousands of duels against each other, and tells who wins with what.
#include <unistd.h>

#include <algorithm>
#include <cstdio>
#include <ctime>
#include <exception>
#include <fstream>
#include <map>
#include <ranges>
#include <string>
#include <thread>

#include "bots/balance/tower_balance.h"
#include "bots/simulation/careers.h"
#include "bots/simulation/duels.h"
#include "bots/simulation/dungeon_trials.h"
#include "bots/simulation/simulated_hands.h"
#include "bots/simulation/simulation_config.h"
#include "engine/device/whole_file.h"
#include "engine/json.h"
#include "engine/read_number.h"
#include "rules/bots/alg_extact.h"
#include "rules/towers/viza_helper.h"

using namespace Viza;

static constexpr const char* kUsage =
    "simulate [--duels N] [--seed N] [--threads N] [--set ID] [--config FILE] [--deck FILE]\n"
    "simulate --level N [--brain own|service] …\n"
    "simulate --trophy N [--person beginner|usual|expert] [--streak N] …\n"
    "simulate --careers PEOPLE [--person beginner|usual|expert] [--games N] …\n"
    "simulate --dungeons D001,D002 [--person …] [--dungeon-level N] [--games N] …\n"
    "simulate --balance CONFIG [--out FILE] …\n"
    "simulate --show-decks N [--deck FILE] [--seed N]\n"
    "Plays the duels of a set in the configuration file, or with --level decks from all towers, equally "
    "grown.\n"
    "With --trophy, a person who has won --streak times in a row meets the bot that comes to play alone.\n"
    "--careers plays as many people's first duels, one after the other, from no trophies on.\n"
    "--show-decks prints some of the decks that bots get by the deck file, for rising trophy counts.\n"
    "The same seed gives the same table. A set may collect play data, a file for each duel in play-data/.\n";

/// What stands behind each option.
class Options {
 public:
  Options(int count, char** arguments) {
    for (int i = 1; i < count; i += 2) {
      if (i + 1 == count || !std::string_view(arguments[i]).starts_with("--"))
        throw std::runtime_error(kUsage);
      m_values[arguments[i] + 2] = arguments[i + 1];
    }
  }
  std::string Text(const std::string& name, std::string otherwise) {
    const auto value = m_values.extract(name);
    return value ? value.mapped() : otherwise;
  }
  int Number(const std::string& name, int otherwise) {
    const std::string text = Text(name, "");
    if (text.empty()) return otherwise;
    const auto number = ReadNumber<int>(text);
    if (!number || *number < 0) throw std::runtime_error("--" + name + " needs a number, not " + text);
    return *number;
  }
  /// One of some words. The first is the usual one.
  std::string Choice(const std::string& name, const std::vector<std::string>& words) {
    const std::string text = Text(name, words.front());
    if (std::ranges::count(words, text) == 0)
      throw std::runtime_error("--" + name + " cannot be " + text + "\n" + kUsage);
    return text;
  }
  void ExpectNoMore() const {
    if (!m_values.empty())
      throw std::runtime_error("--" + m_values.begin()->first + " is no option\n" + kUsage);
  }

 private:
  std::map<std::string, std::string> m_values;
};

template <class T>
static T ReadFile(const std::string& path) {
  const auto text = ReadWholeFile(path);
  if (!text) throw std::runtime_error("Fail To Load Config: " + path);
  std::string problem;
  auto read = ReadJson<T>(*text, &problem);
  if (!read) throw std::runtime_error(path + ": " + problem);
  return std::move(*read);
}

static const std::string kFolder = ASSETS_SOURCE "/content/bots/";
static std::vector<AlgBotDeck> ReadDecks(Options& options) {
  return ReadFile<std::vector<AlgBotDeck>>(options.Text("deck", kFolder + "botDecks.json"));
}

/// Beginners never power up and keep what they have; experts play like the play service.
static BotStrategy PersonOf(const std::string& name) {
  BotStrategy person{.skills = {"OnDanger"}};
  if (name == "expert") person.type = "pelk";
  if (name != "beginner") return person;
  for (const auto& type : kValues<VizaType>) {
    person.noPowerups.emplace_back(type.name);
    if (VizaHelper::GetFamily(type.value) == Family::Dealer) person.noMerges.emplace_back(type.name);
  }
  return person;
}

/// What a set says besides who plays.
static void Obey(const SimulationData& set, SimulatedBattle::Rules& rules) {
  const auto mode = ValueOf<GameMode>(set.gameMode.empty() ? "Battle" : set.gameMode);
  if (mode != GameMode::Battle && mode != GameMode::Mirror)
    throw std::runtime_error("the set " + set.setId + " plays " + set.gameMode + ", which is no duel");
  rules.mode = *mode;
  if (set.collectPlayData) rules.playData = "play-data/" + set.setId;
}

static MakeSides SidesOf(Options& options, SimulatedBattle::Rules& rules) {
  const std::int32_t seed = rules.seed;
  const int level = options.Number("level", 0);
  if (level > 0) {
    BotStrategy strategy{.skills = {"OnDanger", "OnBoss"}};
    if (options.Choice("brain", {"own", "service"}) == "service") strategy.type = "pelk";
    return [=](int duel) { return DrawEqualSides(level, strategy, seed + duel); };
  }
  const auto decks = ReadDecks(options);
  if (const int trophy = options.Number("trophy", -1); trophy >= 0) {
    const BotStrategy person = PersonOf(options.Choice("person", {"usual", "beginner", "expert"}));
    const int streak = options.Number("streak", 0);
    return [=](int duel) { return DrawPersonAndBot(trophy, streak, person, decks, seed + duel); };
  }
  const auto config =
      ReadFile<SimulationConfig>(options.Text("config", kFolder + "default-simulation-config.json"));
  const SimulationData* set = config.Choose(options.Text("set", ""));
  if (!set) throw std::runtime_error("Fail To Load Config: there is no set");
  Obey(*set, rules);
  std::printf("%s: %s\n", set->setId.c_str(), set->name.c_str());
  return [=, set = *set](int duel) { return DrawSides(set, decks, seed + duel); };
}

static void ShowProgress(int done) {
  if (isatty(STDERR_FILENO)) std::fprintf(stderr, "\r%d battles", done);
}
static void ShowTable(const std::string& table) { std::printf("\r%s", table.c_str()); }

static void ShowDecks(const std::vector<AlgBotDeck>& decks, int count, std::int32_t seed) {
  AlgRandomHelper random(seed);
  for (const int trophy : {300, 1300, 2300, 3300, 4300, 5300})
    for (int i = 0; i < count; ++i)
      std::printf("%s\n", WriteJson(AlgExtact::GetDeck(decks, trophy, random)).c_str());
}

static void MeasureTowers(Options& options, const std::string& path, int threads) {
  const auto config = TowerBalanceConfig::GetConfig(ReadWholeFile(path).value_or(""));
  if (!config) throw std::runtime_error("Fail To Load Config(" + path + ")");
  const std::string result = options.Text("out", "tower_balance_result.csv");
  std::ofstream out(result);
  if (!out) throw std::runtime_error("the result's file cannot be written");
  options.ExpectNoMore();
  const std::time_t now = std::time(nullptr);
  char date[32];
  std::strftime(date, sizeof date, "%F %T", std::localtime(&now));
  RunTowerBalance(*config, path + " Result : " + date, out, threads, ShowProgress);
  std::printf("\rThe damage of each pip in a second stands in %s\n", result.c_str());
}

static void Simulate(Options options) {
  const int threads =
      std::max(1, options.Number("threads", static_cast<int>(std::thread::hardware_concurrency())));
  const std::int32_t seed = options.Number("seed", 1);
  if (const std::string path = options.Text("balance", ""); !path.empty())
    return MeasureTowers(options, path, threads);
  if (const int count = options.Number("show-decks", 0); count > 0) {
    const auto decks = ReadDecks(options);
    options.ExpectNoMore();
    return ShowDecks(decks, count, seed);
  }
  if (const std::string dungeons = options.Text("dungeons", ""); !dungeons.empty()) {
    DungeonTrials trials{.person = PersonOf(options.Choice("person", {"expert", "usual", "beginner"})),
                         .trophies = {0, 400, 800, 1500, 2500, 3500, 4500, 6000},
                         .seed = seed,
                         .threads = threads};
    for (const auto id : std::views::split(dungeons, ',')) trials.dungeons.emplace_back(id.begin(), id.end());
    trials.level = options.Number("dungeon-level", 0);
    trials.games = std::max(1, options.Number("games", trials.games));
    const auto decks = ReadDecks(options);
    options.ExpectNoMore();
    return ShowTable(trials.Table(decks, ShowProgress));
  }
  if (const int people = options.Number("careers", 0); people > 0) {
    const Careers careers{.person = PersonOf(options.Choice("person", {"usual", "beginner", "expert"})),
                          .people = people,
                          .games = std::max(1, options.Number("games", 150)),
                          .seed = seed,
                          .threads = threads};
    const auto decks = ReadDecks(options);
    options.ExpectNoMore();
    return ShowTable(careers.Table(decks, ShowProgress));
  }
  const int count = options.Number("duels", 2'000);
  SimulatedBattle::Rules rules{.seed = seed};
  const MakeSides sides = SidesOf(options, rules);
  options.ExpectNoMore();
  ShowTable(TableOf(PlayDuels(count, rules, threads, sides, ShowProgress)));
}

int main(int count, char** arguments) {
  if (count == 2 && std::string_view(arguments[1]) == "--help") {
    std::fputs(kUsage, stdout);
    return 0;
  }
  try {
    Simulate({count, arguments});
  } catch (const std::exception& error) {
    std::fprintf(stderr, "%s\n", error.what());
    return 1;
  }
}
