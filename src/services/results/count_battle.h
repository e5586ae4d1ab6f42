#pragma once
#include "rules/battles/battle_types.h"

namespace Viza {

class Account;
struct BattleSide;
struct FunctionCall;
struct RoomResult;
class FinishedBattle;

/// Whether the player has a ticket for a game of this mode: an admission for co-op, a heart for a dungeon.
/// Other modes need none.
bool HasTicket(const FunctionCall& call, GameMode mode);
/// Whether the player was allowed to play this game. They need a ticket, either when the game began
/// (`hadTicket`) or now. A dungeon must also have been unlocked for them when the room was created. Modes
/// other than co-op and dungeons are always allowed.
bool HadEntry(const FunctionCall& call, const RoomResult& result, bool hadTicket);
/// Whether the player gets the prize of a mirror game, because they have paid for it with a ticket. Games
/// opened by a host are free. Each ticket pays only once, so a second call returns false. Always true in
/// other modes.
bool IsPrizePaid(Account& account, const RoomResult& result);
/// Saves in a player's account what the battle has changed. The client calculates the same figures for its
/// display. A void battle is only added to the list of past games. If `isProgress`, the battle also counts
/// towards achievements and similar goals.
void CountBattle(FunctionCall& call, const BattleSide& side, const FinishedBattle& battle, bool isProgress);

}  // namespace Viza
