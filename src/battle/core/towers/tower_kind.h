#pragma once
#include <array>
#include <memory>

#include "rules/towers/tower_types.h"

namespace Viza {

class NormalTowerBase;

/// What is known of a kind of die without making one; its rarity and family stand in rules/towers. A class
/// enters itself in its own file, and nothing else names it:
///
///     static const TowerKind::Entry<Wind> s_wind{VizaType::Wind, Target::Front};
struct TowerKind {
  Viza::Target Target{};
  std::unique_ptr<NormalTowerBase> (*make)() = nullptr;

  static const TowerKind& Of(VizaType type) { return s_kinds[static_cast<std::size_t>(type)]; }
  /// Null for a value without a class. Panels may ask its numbers once its class level is set; it needs no
  /// battle.
  static std::unique_ptr<NormalTowerBase> Make(VizaType type);

  template <class Kind>
  struct Entry {
    Entry(VizaType type, Viza::Target target) {
      s_kinds[static_cast<std::size_t>(type)] = {
          target, []() -> std::unique_ptr<NormalTowerBase> { return std::make_unique<Kind>(); }};
    }
  };

 private:
  static constinit std::array<TowerKind, 64> s_kinds;
};

}  // namespace Viza
