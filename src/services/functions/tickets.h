#pragma once
#include "records/player_records.h"
#include "services/functions/server_functions.h"

namespace Viza {

/// The most admissions and hearts that come by themselves.
inline constexpr int kFullTickets = 3;

/// The record of a mirror ticket that was paid for a game still to be played: true or false.
inline constexpr std::string_view kOpenMirrorTicket = ".mirror_ticket";
inline bool HasOpenMirrorTicket(const Account& account) { return account.Read<bool>(kOpenMirrorTicket); }
/// The same once the game has begun: it can't be taken back any more.
inline constexpr std::string_view kPlayedMirrorTicket = ".mirror_game";

/// The time at which the next admission and the next heart come: every four hours of the day, so that one
/// of these times is midnight.
int NextTicketTime(int now);

/// What a new player has.
InventoryTicket StartTickets(int now);

/// The player's tickets, with all that has come until now.
InventoryTicket ReadTickets(const FunctionCall& call);

}  // namespace Viza
