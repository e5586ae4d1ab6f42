#pragma once
#include "rules/battles/battle_types.h"

namespace Viza {

class Account;
struct BattleSide;
struct FunctionCall;
struct RoomResult;
class FinishedBattle;

/// Whether the player can pay for a game of this mode: for co-op with an admission or a season pass, for a
/// dungeon with a heart. Always true for other modes.
bool CanPayForGame(const FunctionCall& call, GameMode mode);
/// Whether the player was allowed to play this game. Co-op and dungeon games need a ticket, either when the
/// game began (`hadTicket`) or now. In co-op, a season pass when the game began is enough. For a dungeon
/// game, the player must also have unlocked the dungeon and its level.
bool WasAllowedToPlay(const FunctionCall& call, const RoomResult& result, bool hadTicket);
/// Whether the player has paid a ticket for this mirror game. Deletes the record of the ticket, so a second
/// call returns false. Always true for games with a friend and for other modes.
bool TryConsumeMirrorTicket(Account& account, const RoomResult& result);
/// Saves a battle's results for one player, in the account and the leaderboards. The client calculates the
/// same rewards for its display. A void battle is only added to the list of past games. If
/// `countsAsProgress`, the battle also counts towards quests, achievements and the like.
void SaveBattle(FunctionCall& call, const BattleSide& side, const FinishedBattle& battle,
                bool countsAsProgress);

}  // namespace Viza
