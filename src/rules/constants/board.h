#pragma once
#include <array>

/// The size of boards, decks and hands, and what bounds their numbers.
namespace Viza::Constants {

inline constexpr int vizaFieldRow = 3;
inline constexpr int vizaFieldColumn = 6;
inline constexpr int vizaFieldColumnForBattle = 5;  // in a duel
inline constexpr int vizaFieldRowForKingTower = 9;  // stands for the king tower's place
inline constexpr int decksCount = 5;                // decks that a player owns
inline constexpr int handVizaCount = 5;             // towers in a deck
inline constexpr int kingTowerCount = 1;
inline constexpr int maxDotCount = 7;
inline constexpr int maxVizaUpgradeLevel = 5;
inline constexpr std::array powerUpCost{100, 200, 400, 700};  // SP of each power-up in a battle
inline constexpr int maxVizaLogicTick = 1000;
inline constexpr int MaxSP = 1'000'000'000;

}  // namespace Viza::Constants
