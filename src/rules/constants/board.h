#pragma once
#include <cstddef>

/// The shape of boards and hands. Headers are built on it: a number that is only tuned belongs to another
/// theme, so that changing it rebuilds little.
namespace Viza::Constants {

inline constexpr int vizaFieldRow = 3;
inline constexpr int vizaFieldColumn = 6;
inline constexpr int vizaFieldColumnForBattle = 5;  // in a duel
inline constexpr int vizaFieldRowForKingTower = 9;  // stands for the king tower's place
inline constexpr int handVizaCount = 5;             // towers in a deck
inline constexpr int kingTowerCount = 1;
inline constexpr int maxDotCount = 7;
inline constexpr int maxVizaUpgradeLevel = 5;                      // of power-ups in a battle
inline constexpr std::size_t kPowerUps = maxVizaUpgradeLevel - 1;  // that can be bought
inline constexpr int MaxSP = 1'000'000'000;                        // what a client may claim to have

}  // namespace Viza::Constants
