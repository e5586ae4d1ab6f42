#pragma once
#include <vector>

#include "rules/for_debug.h"

/// Example decks for tests. T_600 to T_4200 are named after trophy counts.
namespace Viza::InGamePresetHands {

DEFINE_ENUM(DeckTypes, Starter, T_600, T_1300, T_2000, T_2500, T_3400, T_4200, SolarWindReactor,
            DigitalRailgun, Stack, Cross)

struct Deck {
  std::vector<ForDebug::DeckTowerInfo> NormalTowers;
  KingTowerType KingTower{};
  int CriticalDamage = 0;
};

const Deck& GetDeckPreset(DeckTypes type);
inline const Deck& StarterDeck() { return GetDeckPreset(DeckTypes::Starter); }

}  // namespace Viza::InGamePresetHands
