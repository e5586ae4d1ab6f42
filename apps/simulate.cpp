// Lets bots play thousands of battles, and prints tables of the results. Can also measure the damage of
// towers.
#include <unistd.h>

#include <algorithm>
#include <CLI/CLI.hpp>
#include <cstdio>
#include <ctime>
#include <exception>
#include <fstream>
#include <map>
#include <set>
#include <string>
#include <thread>

#include "bots/balance/tower_balance.h"
#include "bots/simulation/careers.h"
#include "bots/simulation/duels.h"
#include "bots/simulation/dungeon_trials.h"
#include "bots/simulation/simulated_sides.h"
#include "bots/simulation/simulation_config.h"
#include "engine/device/assets.h"
#include "engine/device/whole_file.h"
#include "engine/json.h"
#include "engine/strict_json.h"
#include "rules/bots/alg_extact.h"
#include "rules/title_data_constants.h"
#include "rules/towers/viza_helper.h"
#include "rules/towers/viza_type.h"

using namespace Viza;

static const std::string kBotsFolder = GetAssetFolders().source / "content/bots/";

struct Options {
  int duelCount = 2'000, seed = 1;
  int threads = std::max(1, static_cast<int>(std::thread::hardware_concurrency()));
  std::string decksFile = kBotsFolder + "botDecks.json";
  std::string setId, configFile = kBotsFolder + "default-simulation-config.json", brain = "own";
  int deckLevel = 0, trophy = -1, streak = 0;
  std::string personType;  // empty: the default of the simulation
  int personCount = 0, gamesPerPerson = 0, dungeonLevel = 0, shownDeckCount = 0;
  std::vector<std::string> dungeons;
  bool withFriend = false;
  std::vector<int> trophies{0, 300, 600, 1'000, 1'300, 1'600, 2'300, 4'200};
  std::string balanceFile, out = "tower_balance_result.csv";
};

/// The options that each simulation supports, besides --threads. The key is the option that chooses the
/// simulation; without such an option, the program plays the duels of a set.
static const std::map<std::string, std::set<std::string>> kSupportedOptions{
    {"", {"--seed", "--deck", "--duels", "--config", "--set"}},
    {"--level", {"--seed", "--duels", "--brain"}},
    {"--trophy", {"--seed", "--deck", "--duels", "--streak", "--person"}},
    {"--careers", {"--seed", "--deck", "--games", "--person"}},
    {"--dungeons",
     {"--seed", "--deck", "--games", "--person", "--dungeon-level", "--trophies", "--with-friend"}},
    {"--balance", {"--out"}},
    {"--show-decks", {"--seed", "--deck"}},
};

/// Refuses options without an effect, which would make the table misleading.
static void RejectUnusedOptions(const CLI::App& program) {
  std::vector<std::string> given;
  for (const CLI::Option* option : program.get_options())
    if (option->count() > 0) given.push_back(option->get_name());
  const auto found =
      std::ranges::find_if(given, [](const auto& name) { return kSupportedOptions.contains(name); });
  const std::string simulation = found == given.end() ? "" : *found;
  for (const std::string& name : given)
    if (name != simulation && name != "--threads" && !kSupportedOptions.at(simulation).contains(name))
      throw CLI::ValidationError(
          name,
          "has no effect " + (simulation.empty() ? "on the duels of a set" : "together with " + simulation));
}

static void AddOptions(CLI::App& program, Options& options) {
  program.get_formatter()->column_width(24);
  std::string group = "Options";
  const auto add = [&](const char* name, const char* what, auto& value, const char* text) {
    return program.add_option(name, value, text)->option_text(what)->group(group);
  };
  // Upper limits for the numbers of games and people, so that the results fit into the memory.
  constexpr int kMaxCountPerItem = 10'000;
  const auto addNumber = [&](const char* name, int& value, int least, const char* text,
                             int most = 1'000'000) {
    add(name, "N", value, text)->check(CLI::Range(least, most));
  };
  addNumber("--seed", options.seed, 0, "Start of the random numbers. The same seed gives the same table",
            1'000'000'000);
  addNumber("--threads", options.threads, 1, "Number of threads (default: one per core)");
  add("--deck", "FILE", options.decksFile, "Decks of bots (default: assets/content/bots/botDecks.json)")
      ->check(CLI::ExistingFile);

  group = "Duels of a set in the configuration (default)";
  addNumber("--duels", options.duelCount, 1, "Number of duels (default: 2000)");
  add("--config", "FILE", options.configFile,
      "Configuration (default: default-simulation-config.json beside the decks)")
      ->check(CLI::ExistingFile);
  add("--set", "ID", options.setId, "Set in the configuration (default: the first)");
  addNumber("--level", options.deckLevel, 1, "Uses random decks of this level instead of a set", 15);
  add("--brain", "own|service", options.brain,
      "With --level: what decides their moves, the bot or the play service")
      ->check(CLI::IsMember({"own", "service"}));
  addNumber("--trophy", options.trophy, 0,
            "Simulates a person with this many trophies against the usual bot instead");
  addNumber("--streak", options.streak, 0, "With --trophy: games that the person has won in a row");

  group = "Other simulations";
  addNumber("--careers", options.personCount, 1, "Plays the first duels of N new players", kMaxCountPerItem);
  add("--dungeons", "D001,Coop", options.dungeons, "Lets people with different trophies play these dungeons")
      ->delimiter(',')
      ->check(
          [](const std::string& name) { return std::string(name.empty() ? "a dungeon has no name" : ""); });
  addNumber("--dungeon-level", options.dungeonLevel, 0, "With --dungeons: level, from 0");
  add("--trophies", "300,600", options.trophies, "With --dungeons: the trophies of the people")
      ->delimiter(',')
      ->check(CLI::Range(0, 1'000'000'000));
  program
      .add_flag("--with-friend", options.withFriend,
                "With --dungeons: their partner is a friend, not the usual bot")
      ->group(group);
  addNumber("--games", options.gamesPerPerson, 1, "With --dungeons or --careers: games of each person",
            kMaxCountPerItem);
  add("--person", "WHO", options.personType,
      "With --dungeons, --careers or --trophy: beginner, usual or expert")
      ->check(CLI::IsMember({"beginner", "usual", "expert"}));
  add("--balance", "FILE", options.balanceFile, "Measures the damage of the towers in this file")
      ->check(CLI::ExistingFile);
  add("--out", "FILE", options.out,
      "With --balance: file for the result (default: tower_balance_result.csv)");
  addNumber("--show-decks", options.shownDeckCount, 1,
            "Prints N random decks of bots for different trophies");
  program.callback([&program] { RejectUnusedOptions(program); });
}

static std::string ReadText(const std::string& path) {
  auto text = ReadWholeFile(path);
  if (!text) throw std::runtime_error("Can't read " + path);
  return std::move(*text);
}
template <class T>
static T ReadFile(const std::string& path) {
  return ReadStrictly<T>(ReadText(path), path, kAllMembersOptional);
}

/// Returns the strategy of a "beginner", "usual" or "expert" person.
static BotStrategy GetPersonStrategy(const std::string& name) {
  BotStrategy person{.skills = {"OnDanger"}};
  if (name == "expert") person.type = "pelk";
  if (name != "beginner") return person;
  for (const auto& type : kValues<VizaType>) {
    person.noPowerups.emplace_back(type.name);
    if (VizaHelper::GetFamily(type.value) == Family::Dealer) person.noMerges.emplace_back(type.name);
  }
  return person;
}

/// Creates a numbered folder for this run and returns it. Each run needs its own, because runs with the same
/// seed write files with the same names.
static std::filesystem::path CreateRunFolder(const std::filesystem::path& parent) {
  std::filesystem::create_directories(parent);
  int run = 1;
  while (!std::filesystem::create_directory(parent / std::to_string(run))) ++run;
  return parent / std::to_string(run);
}

static void ShowProgress(int done) {
  if (isatty(STDERR_FILENO)) std::fprintf(stderr, "\r%d battles", done);
}
static void ClearProgress() {
  if (isatty(STDERR_FILENO)) std::fputs("\r\033[K", stderr);
}
static void PrintTable(const std::string& table) {
  ClearProgress();
  std::fputs(table.c_str(), stdout);
}

static void PrintDecks(const std::vector<AlgBotDeck>& decks, int count, std::int32_t seed) {
  AlgRandomHelper random(seed);
  for (const int trophy : {300, 1300, 2300, 3300, 4300, 5300})
    for (int i = 0; i < count; ++i)
      std::printf("%s\n", WriteJson(AlgExtact::GetDeck(decks, trophy, random)).c_str());
}

static void MeasureTowers(const Options& options) {
  const auto config = TowerBalanceConfig::GetConfig(ReadText(options.balanceFile), options.balanceFile);
  std::ofstream out(options.out);
  if (!out) throw std::runtime_error("Can't write " + options.out);
  const std::time_t now = std::time(nullptr);
  char date[32];
  std::strftime(date, sizeof date, "%F %T", std::localtime(&now));
  RunTowerBalance(config, options.balanceFile + " Result : " + date, out, options.threads, ShowProgress);
  if (!out.flush()) throw std::runtime_error("Can't write all of " + options.out + ". Is the disk full?");
  ClearProgress();
  std::printf("Wrote the damage per second and pip to %s\n", options.out.c_str());
  std::puts(
      "The monsters have 10,000,000 hit points and never die. This affects some towers: Sniper and Reactor\n"
      "remove a share of the hit points, Virus needs deaths, and Infect adds less to poisoned monsters.\n"
      "Growth and Lucky become other dice after some seconds, which count too unless testTime is shorter");
}

static void PlayAndPrintDuels(const Options& options, const SimulatedBattle::Rules& rules,
                              const SidesFactory& createSides,
                              const std::filesystem::path& playDataFolder = {}) {
  PrintTable(FormatReport(
      PlayDuels(options.duelCount, rules, options.threads, createSides, ShowProgress, playDataFolder)));
}

static void SimulateSet(const Options& options, const std::vector<AlgBotDeck>& decks) {
  const auto config = SimulationConfig::GetConfig(ReadText(options.configFile), options.configFile);
  const SimulationData* set = config.FindSetOrFirst(options.setId);
  if (!set || (!options.setId.empty() && !config.data.Contains(options.setId)))
    throw std::runtime_error("--set: " + options.configFile + " has no set " + options.setId);
  std::printf("%s: %s\n", set->setId.c_str(), set->name.c_str());
  std::filesystem::path playDataFolder;
  if (set->collectPlayData) {
    playDataFolder = CreateRunFolder("play-data/" + set->setId);
    std::printf("Writing the play data of each duel, about 10 MB, to %s\n", playDataFolder.c_str());
  }
  PlayAndPrintDuels(
      options,
      {.mode = ValueOf<GameMode>(set->gameMode).value_or(GameMode::Battle),
       .seed = options.seed,
       .revision = config.revision,
       .setId = set->setId},
      [&](std::int32_t seed) { return PickDuelSides(*set, decks, seed); }, playDataFolder);
}

static void Simulate(const Options& options) {
  if (!options.balanceFile.empty()) return MeasureTowers(options);
  const auto decks = ReadFile<std::vector<AlgBotDeck>>(options.decksFile);
  if (options.shownDeckCount > 0) return PrintDecks(decks, options.shownDeckCount, options.seed);
  if (!options.dungeons.empty()) {
    if (options.dungeonLevel > 0 && std::ranges::count(options.dungeons, "Coop") > 0)
      throw std::runtime_error("--dungeon-level: co-op games have no levels");
    DungeonTrials trials{
        .personStrategy = GetPersonStrategy(options.personType.empty() ? "expert" : options.personType),
        .withFriend = options.withFriend,
        .dungeons = options.dungeons,
        .trophies = options.trophies,
        .level = options.dungeonLevel,
        .seed = options.seed,
        .threads = options.threads};
    if (options.gamesPerPerson > 0) trials.games = options.gamesPerPerson;
    return PrintTable(trials.Simulate(decks, ShowProgress));
  }
  if (options.personCount > 0) {
    const Careers careers{.personStrategy = GetPersonStrategy(options.personType),
                          .people = options.personCount,
                          .games = options.gamesPerPerson > 0 ? options.gamesPerPerson : 150,
                          .seed = options.seed,
                          .threads = options.threads};
    return PrintTable(careers.Simulate(decks, ShowProgress));
  }
  if (options.deckLevel > 0) {
    BotStrategy strategy{.skills = {"OnDanger", "OnBoss"}};
    if (options.brain == "service") strategy.type = "pelk";
    return PlayAndPrintDuels(options, {.seed = options.seed}, [&](std::int32_t seed) {
      return PickEqualSides(options.deckLevel, strategy, seed);
    });
  }
  if (options.trophy >= 0) {
    std::puts("The first side is the person, the second side the bot");
    return PlayAndPrintDuels(options, {.seed = options.seed},
                             [&, person = GetPersonStrategy(options.personType)](std::int32_t seed) {
                               return PickPersonAndBot(options.trophy, options.streak, person, decks, seed);
                             });
  }
  SimulateSet(options, decks);
}

int main(int count, char** arguments) {
  CLI::App program("Lets bots play thousands of duels and prints how often each deck or tower has won.",
                   "simulate");
  Options options;
  AddOptions(program, options);
  CLI11_PARSE(program, count, arguments);
  try {
    // Reports misspelt names in the file
    ReadFile<TitleData_Constants>(GetAssetFolders().source / "content/titledata/constants.json");
    Simulate(options);
  } catch (const std::exception& error) {
    ClearProgress();
    std::fprintf(stderr, "%s\n", error.what());
    return 1;
  }
}
