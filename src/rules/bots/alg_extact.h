#pragma once
#include <cstdint>
#include <stdexcept>
#include <utility>
#include <vector>

#include "rules/bots/alg_bot_deck.h"
#include "rules/random_number_gen.h"

namespace Viza {

class AlgRandomHelper {
 public:
  explicit AlgRandomHelper(std::int32_t seed) : m_generator(seed) {}

  int randRangeInt(const std::vector<int>& range);
  /// Picks a random entry, weighted by the entries' `p` in percent.
  template <class T>
  const T& Pick(const std::vector<T>& entries) {
    int left = RollBelow(100);
    for (const T& entry : entries)
      if ((left -= entry.p) <= 0) return entry;
    throw std::runtime_error("the weights do not add up to 100");
  }
  /// Picks a random element, but never the last one of several.
  template <class T>
  const T& PickArray(const std::vector<T>& list) {
    if (list.empty()) throw std::runtime_error("a list is empty");
    return list[static_cast<std::size_t>(RollBelow(std::max(1, static_cast<int>(list.size()) - 1)))];
  }
  /// Moves every element to a different place.
  template <class T>
  void ShuffleList(std::vector<T>& list) {
    for (std::size_t i = list.size(); i-- > 1;)
      std::swap(list[i], list[static_cast<std::size_t>(RollBelow(static_cast<int>(i)))]);
  }

 private:
  int RollBelow(int limit);
  RandomNumberGen::Generator m_generator;
};

/// Creates decks for bots from the templates in botDecks.json. Throws std::runtime_error if they are
/// incomplete or invalid.
namespace AlgExtact {

AlgTotalResult GetDeck(const std::vector<AlgBotDeck>& botDecks, int trophy, AlgRandomHelper& random);
AlgResultDeck ExtractDeck(const AlgDeck& deck, AlgRandomHelper& random);
/// Picks at most five random towers from the pools of the slots, and a random class level for each.
std::vector<AlgResultTower> extractTowers(const std::vector<AlgTower>& slots, AlgRandomHelper& random);

}  // namespace AlgExtact

namespace AlgGroupRule {
/// Returns the group in botDecks.json for a trophy count: from 1 for beginners to 7.
int GetGroup(int trophy);
}  // namespace AlgGroupRule

namespace AlgRarityRule {
/// Returns the tower's rarity, which selects its class levels in botDecks.json. Returns None for most newer
/// towers, which get class level 1.
Rarity GetRarity(VizaType type);
}  // namespace AlgRarityRule

}  // namespace Viza
