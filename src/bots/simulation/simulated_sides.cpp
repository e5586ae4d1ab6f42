#include "bots/simulation/simulated_sides.h"

#include <algorithm>
#include <stdexcept>

#include "bots/bot_persona.h"
#include "bots/simulation/simulated_world.h"
#include "bots/simulation/simulation_config.h"
#include "engine/component.h"
#include "engine/stage.h"
#include "online/rooms/room_client.h"
#include "player/session/player_properties.h"
#include "rules/bots/alg_extact.h"
#include "rules/towers/rarity_rule.h"
#include "rules/towers/viza_helper.h"
#include "rules/towers/viza_type.h"
#include "rules/towers/viza_type_extensions.h"

namespace Viza {

template <class E>
static E Parse(const std::string& name) {
  if (const auto value = ValueOf<E>(name)) return *value;
  throw std::runtime_error("unknown tower of a simulated player: " + name);
}

// ---- Sides of a simulation set, simulated persons, and the bots that play with them

/// Gives the profile a random deck for these trophies, chosen like the decks of bots.
static void ResetPelkHandViza(BattleProfile& profile, int trophy, const std::vector<AlgBotDeck>& botDecks,
                              AlgRandomHelper& random) {
  const AlgTotalResult deck = AlgExtact::GetDeck(botDecks, trophy, random);
  for (const AlgResultTower& tower : deck.towers)
    profile.handDices.push_back({{tower.towerType, tower.classLevel, 0}, 1, 0});
  profile.kingTowers = {{{deck.kingTower.kingTowerType, deck.kingTower.classLevel}}};
  profile.criticalDamage = deck.criticalDamage;
  profile.trophy = trophy;
}

static SimulatedSide MakeSimulatedSide(const Simulation::Player& player,
                                       const std::vector<AlgBotDeck>& botDecks, int randomIndex,
                                       AlgRandomHelper& random) {
  SimulatedSide side{.profile = {.criticalDamage = RarityRule::BaseCriticalDamage},
                     .strategy = player.strategy};
  if (!player.trophy.empty()) {
    const int trophy = player.trophy[static_cast<std::size_t>(randomIndex) % player.trophy.size()];
    ResetPelkHandViza(side.profile, trophy, botDecks, random);
    return side;
  }
  for (const BotViza& dice : player.dices)
    side.profile.handDices.push_back({{Parse<VizaType>(dice.name), dice.addClass + 1, 0}, 1, 0});
  for (const BotViza& king : player.kingTowers)
    side.profile.kingTowers.push_back({{Parse<KingTowerType>(king.name), king.addClass + 1}});
  return side;
}

std::array<SimulatedSide, 2> PickDuelSides(const SimulationData& set, const std::vector<AlgBotDeck>& botDecks,
                                           std::int32_t seed) {
  if (set.players.empty()) throw std::runtime_error("the set " + set.setId + " has no players");
  AlgRandomHelper random(seed);
  const int count = static_cast<int>(set.players.size());
  const auto drawn = [&] { return static_cast<std::size_t>(random.randRangeInt({0, count})); };
  const std::size_t first = drawn(), second = drawn();
  const int randomIndex = random.randRangeInt({0, 1000});
  std::array<SimulatedSide, 2> sides{
      MakeSimulatedSide(set.players[first], botDecks, randomIndex, random),
      MakeSimulatedSide(set.stdPlayer ? *set.stdPlayer : set.players[second], botDecks, randomIndex, random)};
  sides[0].playerKey = "players." + std::to_string(first);
  sides[1].playerKey = set.stdPlayer ? "stdPlayer" : "players." + std::to_string(second);
  if (set.sameDeck) sides[1].profile = sides[0].profile;
  for (std::size_t i = 0; i < sides.size(); ++i) {
    sides[i].epsilon = set.epsilon;
    if (i < set.matchingVersions.size()) sides[i].version = set.matchingVersions[i];
  }
  return sides;
}

/// Returns a simulated person. With few trophies, they have a new player's towers, upgraded according to the
/// trophies. With more trophies, they have a deck like those of bots.
static SimulatedSide MakePerson(int trophy, const BotStrategy& strategy,
                                const std::vector<AlgBotDeck>& botDecks, AlgRandomHelper& random) {
  constexpr int kBeginnerTrophies = 1'000, kTrophiesPerLevel = 300;
  Simulation::Player person{.trophy = {trophy}, .strategy = strategy};
  if (trophy < kBeginnerTrophies) {
    const int addedLevels = trophy / kTrophiesPerLevel;
    person.trophy.clear();
    person.dices = {{"Fire", addedLevels},
                    {"Frozen", addedLevels},
                    {"Wind", addedLevels},
                    {"Electric", addedLevels},
                    {"Soul", addedLevels}};
    person.kingTowers = {{"Frozen"}};
  }
  SimulatedSide side = MakeSimulatedSide(person, botDecks, 0, random);
  side.profile.trophy = trophy;
  side.isPerson = true;
  return side;
}

/// Returns the bot that would play with this person. `BotPersona` reads the other player's data from a
/// RoomMember, so the person is put into a room first.
static SimulatedSide MakeBot(const BattleProfile& person, GameMode mode,
                             const std::vector<AlgBotDeck>& botDecks, std::int32_t seed) {
  static const auto kDefaultContent = BotContent::Read();
  const auto botContent = std::make_shared<BotContent>(*kDefaultContent);
  botContent->botDecks = botDecks;
  const SimulatedWorld world(seed, *botContent);
  const World::Scope scope(*world);
  RoomClient& client = RoomClient::Instance();
  client.SetOffline(true);
  client.CreateRoom("");
  const Ref<RoomMember> opponent = client.CurrentRoom()->LocalMember();
  PlayerProperties::InitProperties(*opponent, person);

  BotPersona persona(botContent);
  auto& component = world->GetStage().ActiveScene().AddChild("Bot").Add<Component>();
  const RoutineHandle preparation = component.StartRoutine(persona.ResetHandViza("", mode, opponent));
  while (preparation.IsRunning()) world->RunFrame(0.02f);
  SimulatedSide bot{
      .strategy = botContent->botData.strategy, .epsilon = persona.botEpsilon, .botLevel = persona.botLevel};
  persona.ApplyTo(bot.profile);
  return bot;
}

std::array<SimulatedSide, 2> PickPersonAndBot(int trophy, int winStreak, const BotStrategy& personStrategy,
                                              const std::vector<AlgBotDeck>& botDecks, std::int32_t seed,
                                              GameMode mode) {
  AlgRandomHelper random(seed);
  SimulatedSide self = MakePerson(trophy, personStrategy, botDecks, random);
  self.profile.winStreak = winStreak;
  SimulatedSide bot = MakeBot(self.profile, mode, botDecks, random.randRangeInt({0, 1'000'000'000}));
  return {std::move(self), std::move(bot)};
}

std::array<SimulatedSide, 2> PickTwoPersons(int trophy, const BotStrategy& personStrategy,
                                            const std::vector<AlgBotDeck>& botDecks, std::int32_t seed) {
  AlgRandomHelper random(seed);
  SimulatedSide first = MakePerson(trophy, personStrategy, botDecks, random);
  return {std::move(first), MakePerson(trophy, personStrategy, botDecks, random)};
}

// ---- Decks from all towers

static const std::vector<VizaType>& TowersOf(bool areDealers) {
  static const auto kTowers = [] {
    std::array<std::vector<VizaType>, 2> towers;
    for (const auto& type : kValues<VizaType>)
      if (!VizaTypeExtensions::InvalidTypes(type.value))
        towers[VizaHelper::GetFamily(type.value) == Family::Dealer].push_back(type.value);
    return towers;
  }();
  return kTowers[areDealers];
}

static SimulatedSide MakeRandomSide(int level, const BotStrategy& strategy, AlgRandomHelper& random) {
  const std::size_t dealers = static_cast<std::size_t>(random.randRangeInt({2, 4}));
  SimulatedSide side{.strategy = strategy};
  for (const bool areDealers : {true, false}) {
    std::vector<VizaType> pool = TowersOf(areDealers);
    for (std::size_t i = 0; i < (areDealers ? dealers : 5 - dealers); ++i) {
      const auto drawn = pool.begin() + random.randRangeInt({0, static_cast<int>(pool.size())});
      const Rarity rarity = RarityRule::GetRarity(*drawn);
      int classLevel = 1;
      while (!RarityRule::IsMaxClassLevel(rarity, classLevel) &&
             RarityRule::GetVizaLevel(rarity, classLevel) < level)
        ++classLevel;
      side.profile.handDices.push_back({{*drawn, classLevel, 0}, 1, 0});
      pool.erase(drawn);
    }
  }
  const auto king = static_cast<KingTowerType>(random.randRangeInt({1, 4}));
  side.profile.kingTowers = {{{king, level}}};
  side.profile.criticalDamage = RarityRule::BaseCriticalDamage + 15 * level;
  return side;
}

std::array<SimulatedSide, 2> PickEqualSides(int level, const BotStrategy& strategy, std::int32_t seed) {
  AlgRandomHelper random(seed);
  return {MakeRandomSide(level, strategy, random), MakeRandomSide(level, strategy, random)};
}

}  // namespace Viza
