#pragma once

/// The player's level, from 1 to 50. Experience is the number of games played.
namespace Viza::ExpRule {

int GetLevel(int exp);

// The bounds of a level; the top level shows those of the level below it.
int GetBaseExp(int level);
int GetNextExp(int level);

/// How far the level is filled; 1 and more at the top.
float GetNextLevelRate(int exp);

}  // namespace Viza::ExpRule
