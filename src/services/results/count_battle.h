#pragma once

namespace Viza {

struct BattleSide;
class FinishedBattle;

/// Writes into a player's account what the battle changed: the same figures that the client shows by itself.
void CountBattle(const BattleSide& side, const FinishedBattle& battle);
/// Only the list of past battles tells of it.
void RememberVoidBattle(const BattleSide& side, const FinishedBattle& battle);

}  // namespace Viza
