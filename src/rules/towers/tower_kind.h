#pragma once
#include <span>

#include "rules/towers/tower_types.h"

namespace Viza {

/// Whether random mirror decks may hold a kind. The dealess ones do no damage at all.
enum class InRandomDecks { No, Yes, Dealess };

/// What is known of a kind of tower without making one. A new kind needs a value of VizaType, its row in
/// tower_kind.cpp and its class; what else it lacks is told by tests/battle/core/towers/whole_kinds_test.cpp.
/// Bots play it as an ordinary tower until services/play/tower_habits.cpp knows better.
struct TowerKind {
  VizaType type;
  Rarity rarity;
  Family family;
  Target target;
  InRandomDecks inRandomDecks;

  static const TowerKind& Of(VizaType type);
  static std::span<const TowerKind> All();  // in the order of VizaType
};

}  // namespace Viza
