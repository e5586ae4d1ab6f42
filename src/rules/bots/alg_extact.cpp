#include "rules/bots/alg_extact.h"

#include <algorithm>
#include <array>
#include <limits>

#include "rules/constants/board.h"
#include "rules/towers/rarity_rule.h"
#include "rules/towers/viza_type.h"

namespace Viza {

// ---- Random numbers

int AlgRandomHelper::RollBelow(int limit) {
  constexpr std::int64_t kRandomRange = std::numeric_limits<std::int32_t>::max();
  return static_cast<int>(std::int64_t{m_generator.NextInt()} * limit / kRandomRange);
}

int AlgRandomHelper::randRangeInt(const std::vector<int>& range) {
  if (range.size() != 2 || range[1] < range[0])
    throw std::runtime_error("a range needs two numbers, the smaller one first");
  return range[0] + RollBelow(range[1] - range[0]);
}

// ---- Trophy groups and rarities of the deck file

int AlgGroupRule::GetGroup(int trophy) {
  constexpr std::array kBounds{0, 500, 1000, 2000, 3000, 4000, 5000, std::numeric_limits<int>::max()};
  const auto bound = std::ranges::upper_bound(kBounds, trophy);
  return bound == kBounds.end() ? -1 : static_cast<int>(bound - kBounds.begin());
}

Rarity AlgRarityRule::GetRarity(VizaType type) {
  using enum VizaType;
  const bool isKnown = (type > None && type <= Wind) || type == Boomerang;
  return isKnown ? RarityRule::GetRarity(type) : Rarity::None;
}

// ---- Decks

AlgTotalResult AlgExtact::GetDeck(const std::vector<AlgBotDeck>& botDecks, int trophy,
                                  AlgRandomHelper& random) {
  const int group = AlgGroupRule::GetGroup(trophy);
  const auto entry = std::ranges::find(botDecks, group, &AlgBotDeck::groupId);
  if (entry == botDecks.end()) throw std::runtime_error("no decks for group " + std::to_string(group));
  const AlgDeck& deck = random.PickArray(entry->decks);
  AlgTotalResult result;
  result.trophy = trophy;
  result.groupId = group;
  result.criticalDamage = random.randRangeInt(entry->criticalDamageRange);
  static_cast<AlgResultDeck&>(result) = ExtractDeck(deck, random);
  return result;
}

AlgResultDeck AlgExtact::ExtractDeck(const AlgDeck& deck, AlgRandomHelper& random) {
  const AlgKingTower& choice = random.Pick(deck.kingTowers);
  AlgResultDeck result;
  result.kingTower.kingTowerType = random.PickArray(choice.pool);
  result.kingTower.classLevel = random.randRangeInt(choice.classLevelRange);
  result.towers = extractTowers(deck.towers, random);
  return result;
}

static int RollClassLevel(VizaType type, const AlgRarityClassLevel& ranges, AlgRandomHelper& random) {
  switch (AlgRarityRule::GetRarity(type)) {
    case Rarity::Common:
      return random.randRangeInt(ranges.common);
    case Rarity::Rare:
      return random.randRangeInt(ranges.rare);
    case Rarity::Epic:
      return random.randRangeInt(ranges.epic);
    case Rarity::Legend:
      return random.randRangeInt(ranges.legend);
    default:
      return 1;
  }
}

std::vector<AlgResultTower> AlgExtact::extractTowers(const std::vector<AlgTower>& slots,
                                                     AlgRandomHelper& random) {
  constexpr std::size_t kDeckSize = Constants::handVizaCount;
  std::vector<AlgResultTower> towers;
  for (const AlgTower& slot : slots) {
    std::vector<VizaType> pool = slot.pool;
    random.ShuffleList(pool);
    const std::size_t wanted =
        slot.picks ? static_cast<std::size_t>(std::max(0, random.Pick(*slot.picks).kind)) : kDeckSize;
    const std::size_t count = std::min(wanted, kDeckSize - towers.size());
    if (count > pool.size()) throw std::runtime_error("too few towers in the pool of slot " + slot.id);
    for (std::size_t i = 0; i < count; ++i)
      towers.push_back({pool[i], RollClassLevel(pool[i], slot.classLevelRange, random)});
    if (!slot.picks) break;
  }
  return towers;
}

}  // namespace Viza
