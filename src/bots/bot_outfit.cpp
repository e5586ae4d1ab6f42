#include "bots/bot_outfit.h"

#include <algorithm>
#include <numeric>

#include "engine/clock.h"
#include "online/rooms/room.h"
#include "player/session/battle_profile.h"
#include "rules/battles/string_cache.h"
#include "rules/bots/alg_extact.h"

namespace Viza {

using std::max;

/// In an order of its own: keys are drawn, and equal ones keep the list's order.
static std::vector<AlgResultTower> Reordered(const std::vector<AlgResultTower>& towers) {
  std::vector<std::pair<int, AlgResultTower>> drawn;
  for (const AlgResultTower& tower : towers)
    drawn.emplace_back(RandomNumberGen::Next(static_cast<int>(towers.size())), tower);
  std::ranges::stable_sort(drawn, {}, &std::pair<int, AlgResultTower>::first);
  std::vector<AlgResultTower> ordered;
  for (const auto& [key, tower] : drawn) ordered.push_back(tower);
  return ordered;
}

static void Install(const std::vector<AlgResultTower>& towers, const AlgResultKingTower& king,
                    BattleProfile& profile) {
  profile.handDices.clear();
  for (const AlgResultTower& tower : towers)
    profile.handDices.push_back({{tower.towerType, tower.classLevel, 0}, 1, 0});
  profile.kingTowers = {{{king.kingTowerType, king.classLevel}}};
}

void BotOutfit::ResetHandVizaLocal(const BotKnowledge& knowledge, const RoomMember& opponent, GameMode mode,
                                   BattleProfile& profile) {
  profile.nickName = RandomNumberGen::Pick(knowledge.nickNames);
  if (mode == GameMode::Mirror) return;
  const int trophy = opponent.Properties().Get<int>(StringCache::Trophy);
  AlgRandomHelper random(static_cast<std::int32_t>(World::Current().GetClock().UtcTicks() / 10'000 %
                                                   std::numeric_limits<std::int32_t>::max()));
  const AlgTotalResult deck = AlgExtact::GetDeck(knowledge.botDecks, trophy, random);
  Install(Reordered(deck.towers), deck.kingTower, profile);
  profile.critical = deck.criticalDamage;

  constexpr int kNearby = Constants::maxTrophyDiffFromOpponentInBattle;
  constexpr int kBeginner = Constants::botEasyEpsilonMaxTrophyForLocal;
  profile.trophy = max(0, trophy + RandomNumberGen::Next(kNearby) - kNearby / 2);
  profile.winStreak = profile.trophy > kBeginner ? max(0, RandomNumberGen::Next(6) - 3) : 0;
  profile.winCount = RandomNumberGen::Next(50) + 1;
  profile.loseCount = RandomNumberGen::Next(50) + 2;
}

void BotOutfit::ResetHandVizaForDungeon(BattleProfile& profile) {
  using enum VizaType;
  Install({{Fire, 1}, {Frozen, 1}, {Wind, 1}, {Electric, 1}, {Soul, 1}}, {KingTowerType::Frozen, 1}, profile);
  profile.nickName = "Supporter";
  profile.critical = 120;
  profile.trophy = profile.winStreak = profile.winCount = profile.loseCount = 0;
}

const BotStrategy& BotOutfit::StrategyAgainst(const BotKnowledge& knowledge, int trophy) {
  static const BotStrategy kPlain;
  const BotData* data = knowledge.config.data.Find(std::to_string(AlgGroupRule::GetGroup(trophy)));
  return data ? data->strategy : kPlain;
}

}  // namespace Viza
