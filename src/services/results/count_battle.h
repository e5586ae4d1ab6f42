#pragma once
#include "rules/battles/battle_types.h"

namespace Viza {

class Account;
struct BattleSide;
struct FunctionCall;
struct RoomResult;
class FinishedBattle;

/// Whether the player has a ticket for a game of this mode: an admission for co-op, a heart for a dungeon.
/// The others take none.
bool HasTicket(const FunctionCall& call, GameMode mode);
/// Whether the player could go into the room's dungeon when it was opened, and had a ticket: when the game
/// began, or now. Every other room is open to all.
bool HadEntry(const FunctionCall& call, const RoomResult& result, bool hadTicket);
/// Whether the prize of a mirror game is paid for, with a ticket; those that a host opens are free. It is
/// paid once.
bool IsPrizePaid(Account& account, const RoomResult& result);
/// Writes into a player's account what the battle changed: the same figures that the client shows by itself.
/// Of a void battle only the list of past ones tells. `isProgress`: it also counts towards achievements and
/// the like.
void CountBattle(FunctionCall& call, const BattleSide& side, const FinishedBattle& battle, bool isProgress);

}  // namespace Viza
