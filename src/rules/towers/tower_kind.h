#pragma once
#include <span>

#include "rules/towers/tower_types.h"

namespace Viza {

/// Whether random mirror decks can contain a tower. `Dealess`: yes, but it does no damage itself.
enum class InRandomDecks { No, Yes, Dealess };

/// Properties of a tower type that are available without creating a tower. A new type needs a value of
/// VizaType, a row in tower_kind.cpp and a class; tests/battle/core/towers/kind_completeness_test.cpp reports
/// what else is missing. The play service, which controls some bots, treats the new type as an ordinary tower
/// unless services/play/special_tower_values.cpp has an entry for it.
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
