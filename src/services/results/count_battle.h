#pragma once

namespace Viza {

struct BattleSide;
struct FunctionCall;
struct RoomResult;
class FinishedBattle;

/// Whether the player had an admission for a co-op game, or could go into the room's dungeon when it was
/// opened and had a heart for it. Every other room is open to all.
bool HadEntry(const FunctionCall& call, const RoomResult& result);
/// Writes into a player's account what the battle changed: the same figures that the client shows by itself.
/// `isProgress`: also towards achievements and the like.
void CountBattle(FunctionCall& call, const BattleSide& side, const FinishedBattle& battle, bool isProgress);
/// Only the list of past battles tells of it.
void RememberVoidBattle(FunctionCall& call, const BattleSide& side, const FinishedBattle& battle);

}  // namespace Viza
