#pragma once

namespace Viza {

struct BattleSide;
struct FunctionCall;
class FinishedBattle;

/// Writes into a player's account what the battle changed: the same figures that the client shows by itself.
void CountBattle(FunctionCall& call, const BattleSide& side, const FinishedBattle& battle);
/// Only the list of past battles tells of it.
void RememberVoidBattle(FunctionCall& call, const BattleSide& side, const FinishedBattle& battle);

}  // namespace Viza
