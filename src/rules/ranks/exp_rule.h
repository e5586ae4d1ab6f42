#pragma once

/// The player's level, from 1 to 50. Experience is the number of games played.
namespace Viza::ExpRule {

int GetLevel(int exp);

// Return the experience at which a level begins and ends. For the highest level, they return the values of
// the level below it.
int GetBaseExp(int level);
int GetNextExp(int level);

/// Returns the progress within the level, from 0 to 1. At the highest level it can exceed 1.
float GetNextLevelRate(int exp);

}  // namespace Viza::ExpRule
