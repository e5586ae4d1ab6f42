#pragma once
#include <optional>
#include <string>
#include <vector>

#include "rules/towers/tower_types.h"

// The contents of botDecks.json: deck templates for each trophy group, from which AlgExtact creates random
// decks. A range is a pair of numbers; the second is excluded unless both are equal.

namespace Viza {

/// A possible number of towers (`kind`) that a slot adds, with its weight `p` in percent.
struct AlgKindPick {
  int p = 0, kind = 0;
};
BOOST_DESCRIBE_STRUCT(AlgKindPick, (), (p, kind))

struct AlgRarityClassLevel {
  std::vector<int> common, rare, epic, legend;
};
BOOST_DESCRIBE_STRUCT(AlgRarityClassLevel, (), (common, rare, epic, legend))

/// A slot of a template, which can add several towers. Without `picks` it fills the rest of the deck.
struct AlgTower {
  int p = 0;
  std::string id;  // names the slot in error messages
  int priority = 0;
  std::vector<VizaType> pool;
  std::optional<std::vector<AlgKindPick>> picks;
  AlgRarityClassLevel classLevelRange;
};
BOOST_DESCRIBE_STRUCT(AlgTower, (), (p, id, priority, pool, picks, classLevelRange))

struct AlgKingTower {
  int p = 0;
  std::vector<KingTowerType> pool;
  std::vector<int> classLevelRange;
};
BOOST_DESCRIBE_STRUCT(AlgKingTower, (), (p, pool, classLevelRange))

struct AlgDeck {
  std::vector<AlgKingTower> kingTowers;
  std::vector<AlgTower> towers;
};
BOOST_DESCRIBE_STRUCT(AlgDeck, (), (kingTowers, towers))

struct AlgBotDeck {
  int groupId = 0;
  std::vector<int> criticalDamageRange;
  std::vector<AlgDeck> decks;
};
BOOST_DESCRIBE_STRUCT(AlgBotDeck, (), (groupId, criticalDamageRange, decks))

// ---- The resulting decks

struct AlgResultTower {
  VizaType towerType{};
  int classLevel = 0;
};
BOOST_DESCRIBE_STRUCT(AlgResultTower, (), (towerType, classLevel))

struct AlgResultKingTower {
  KingTowerType kingTowerType{};
  int classLevel = 0;
};
BOOST_DESCRIBE_STRUCT(AlgResultKingTower, (), (kingTowerType, classLevel))

struct AlgResultDeck {
  AlgResultKingTower kingTower;
  std::vector<AlgResultTower> towers;
};
BOOST_DESCRIBE_STRUCT(AlgResultDeck, (), (kingTower, towers))

struct AlgTotalResult : AlgResultDeck {
  int trophy = 0, groupId = 0, criticalDamage = 0;
};
BOOST_DESCRIBE_STRUCT(AlgTotalResult, (AlgResultDeck), (trophy, groupId, criticalDamage))

}  // namespace Viza
