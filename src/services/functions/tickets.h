#pragma once
#include "records/player_records.h"
#include "services/functions/server_functions.h"

namespace Viza {

/// The most admissions and hearts that come by themselves.
inline constexpr int kFullTickets = 3;

/// The record of a mirror ticket that was paid for a game still to be played: true or false.
inline constexpr std::string_view kOpenMirrorTicket = ".mirror_ticket";
inline bool HasOpenMirrorTicket(const Account& account) { return account.Read<bool>(kOpenMirrorTicket); }
/// The game that it was paid for doesn't come. False when there is no such ticket.
bool ReturnOpenMirrorTicket(FunctionCall& call);
/// Once the game has begun, its player can't take the ticket back any more: it belongs to the room.
void StakeMirrorTicket(Account& account, const std::string& room);
/// Whether it paid for this room's game. Takes it, once.
bool TakeMirrorStake(Account& account, std::string_view room);
/// The room's game counts for nobody, so the ticket comes back.
void ReturnMirrorStake(Account& account, std::string_view room);
/// The same for all games that ended with the services.
void ReturnMirrorStakes(Database& database);

/// The time at which the next admission and the next heart come: every four hours of the day, so that one
/// of these times is midnight.
int NextTicketTime(int now);

/// What a new player has.
InventoryTicket StartTickets(int now);

/// The player's tickets, with all that has come until now.
InventoryTicket ReadTickets(const FunctionCall& call);

}  // namespace Viza
