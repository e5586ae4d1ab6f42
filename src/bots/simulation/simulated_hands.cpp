#include "bots/simulation/simulated_hands.h"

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
  profile.critical = deck.criticalDamage;
  profile.trophy = trophy;
}

static SimulatedSide SideOf(const Simulation::Player& player, const std::vector<AlgBotDeck>& botDecks,
                            int place, AlgRandomHelper& random) {
  SimulatedSide side{.profile = {.critical = RarityRule::BaseCriticalDamage}, .strategy = player.strategy};
  if (!player.trophy.empty()) {
    const int trophy = player.trophy[static_cast<std::size_t>(place) % player.trophy.size()];
    ResetPelkHandViza(side.profile, trophy, botDecks, random);
    return side;
  }
  for (const BotViza& dice : player.dices)
    side.profile.handDices.push_back({{Parse<VizaType>(dice.name), dice.addClass + 1, 0}, 1, 0});
  for (const BotViza& king : player.kingTowers)
    side.profile.kingTowers.push_back({{Parse<KingTowerType>(king.name), king.addClass + 1}});
  return side;
}

std::array<SimulatedSide, 2> DrawSides(const SimulationData& set, const std::vector<AlgBotDeck>& botDecks,
                                       std::int32_t seed) {
  if (set.players.empty()) throw std::runtime_error("the set " + set.setId + " has no players");
  AlgRandomHelper random(seed);
  const int count = static_cast<int>(set.players.size());
  const auto drawn = [&] { return static_cast<std::size_t>(random.randRangeInt({0, count})); };
  const std::size_t first = drawn(), second = drawn();
  const int place = random.randRangeInt({0, 1000});
  std::array<SimulatedSide, 2> sides{
      SideOf(set.players[first], botDecks, place, random),
      SideOf(set.stdPlayer ? *set.stdPlayer : set.players[second], botDecks, place, random)};
  sides[0].player = "players." + std::to_string(first);
  sides[1].player = set.stdPlayer ? "stdPlayer" : "players." + std::to_string(second);
  if (set.sameDeck) sides[1].profile = sides[0].profile;
  for (std::size_t i = 0; i < sides.size(); ++i) {
    sides[i].epsilon = set.epsilon;
    if (i < set.matchingVersions.size()) sides[i].version = set.matchingVersions[i];
  }
  return sides;
}

/// Returns a simulated person. With few trophies, they have a new player's towers, upgraded according to the
/// trophies. With more trophies, they have a deck like those of bots.
static SimulatedSide PersonAt(int trophy, const BotStrategy& strategy,
                              const std::vector<AlgBotDeck>& botDecks, AlgRandomHelper& random) {
  constexpr int kFirstTrophies = 1'000, kForEachLevel = 300;
  Simulation::Player person{.trophy = {trophy}, .strategy = strategy};
  if (trophy < kFirstTrophies) {
    const int grown = trophy / kForEachLevel;
    person.trophy.clear();
    person.dices = {
        {"Fire", grown}, {"Frozen", grown}, {"Wind", grown}, {"Electric", grown}, {"Soul", grown}};
    person.kingTowers = {{"Frozen"}};
  }
  SimulatedSide side = SideOf(person, botDecks, 0, random);
  side.profile.trophy = trophy;
  side.isPerson = true;
  return side;
}

/// Returns the bot that would play with this person. `BotPersona` reads the other player's data from a
/// RoomMember, so the person is put into a room first.
static SimulatedSide BotFor(const BattleProfile& person, GameMode mode,
                            const std::vector<AlgBotDeck>& botDecks, std::int32_t seed) {
  static const auto kKnowledge = BotKnowledge::Read();
  const auto knowledge = std::make_shared<BotKnowledge>(*kKnowledge);
  knowledge->botDecks = botDecks;
  const SimulatedWorld world(seed, *knowledge);
  const World::Scope scope(*world);
  RoomClient& client = RoomClient::Instance();
  client.SetOffline(true);
  client.CreateRoom("");
  const Ref<RoomMember> opponent = client.CurrentRoom()->LocalMember();
  PlayerProperties::InitProperties(*opponent, person);

  BotPersona outfit(knowledge);
  auto& host = world->GetStage().ActiveScene().AddChild("Bot").Add<Component>();
  const RoutineHandle dressing = host.Start(outfit.ResetHandViza("", mode, opponent));
  while (dressing.IsRunning()) world->RunFrame(0.02f);
  SimulatedSide bot{
      .strategy = knowledge->botData.strategy, .epsilon = outfit.botEpsilon, .botLevel = outfit.botLevel};
  outfit.ApplyTo(bot.profile);
  return bot;
}

std::array<SimulatedSide, 2> DrawPersonAndBot(int trophy, int winStreak, const BotStrategy& person,
                                              const std::vector<AlgBotDeck>& botDecks, std::int32_t seed,
                                              GameMode mode) {
  AlgRandomHelper random(seed);
  SimulatedSide self = PersonAt(trophy, person, botDecks, random);
  self.profile.winStreak = winStreak;
  SimulatedSide bot = BotFor(self.profile, mode, botDecks, random.randRangeInt({0, 1'000'000'000}));
  return {std::move(self), std::move(bot)};
}

std::array<SimulatedSide, 2> DrawFriends(int trophy, const BotStrategy& person,
                                         const std::vector<AlgBotDeck>& botDecks, std::int32_t seed) {
  AlgRandomHelper random(seed);
  SimulatedSide first = PersonAt(trophy, person, botDecks, random);
  return {std::move(first), PersonAt(trophy, person, botDecks, random)};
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

static SimulatedSide DrawSide(int level, const BotStrategy& strategy, AlgRandomHelper& random) {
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
  side.profile.critical = RarityRule::BaseCriticalDamage + 15 * level;
  return side;
}

std::array<SimulatedSide, 2> DrawEqualSides(int level, const BotStrategy& strategy, std::int32_t seed) {
  AlgRandomHelper random(seed);
  return {DrawSide(level, strategy, random), DrawSide(level, strategy, random)};
}

}  // namespace Viza
