#pragma once
#include <cstddef>

/// The size of boards and hands, and the highest values in a battle. Changing this file recompiles much of
/// the game. Put constants that change more often into other files.
namespace Viza::Constants {

inline constexpr int vizaFieldRow = 3;
inline constexpr int vizaFieldColumn = 6;
inline constexpr int vizaFieldColumnForBattle = 5;  // columns in a duel
inline constexpr int vizaFieldRowForKingTower = 9;  // a king's row in `FieldPosition`, outside the board
inline constexpr int handVizaCount = 5;             // towers in a hand or deck
inline constexpr int kingTowerCount = 1;
inline constexpr int maxDotCount = 7;
inline constexpr int maxVizaUpgradeLevel = 5;  // the highest power-up level in a battle
inline constexpr std::size_t kMaxPowerUps = maxVizaUpgradeLevel - 1;  // level 1 is free
inline constexpr int MaxSP = 1'000'000'000;

}  // namespace Viza::Constants
