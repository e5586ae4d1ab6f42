#pragma once
#include "records/player_records.h"
#include "services/functions/server_functions.h"

namespace Viza {

/// Admissions and hearts arrive by themselves until the player has this many.
inline constexpr int kFullTickets = 3;

/// The key of a record that is true if the player has paid for a mirror game that hasn't begun yet.
inline constexpr std::string_view kOpenMirrorTicket = ".mirror_ticket";
inline bool HasOpenMirrorTicket(const Account& account) { return account.Read<bool>(kOpenMirrorTicket); }
/// Call it if the game doesn't take place: gives the player a ticket back. Returns false if the player hasn't
/// paid.
bool ReturnOpenMirrorTicket(FunctionCall& call);
/// Call it when the game has begun. From then on the ticket belongs to the room, and the player can't get it
/// back by themselves.
void StakeMirrorTicket(Account& account, const std::string& room);
/// Returns whether the player has paid a ticket for this room's game, and removes that ticket.
bool TakeMirrorStake(Account& account, std::string_view room);
/// Call it if the room's game doesn't count: gives the ticket back.
void ReturnMirrorStake(Account& account, std::string_view room);
/// Gives back the tickets of all games that were interrupted when the server stopped.
void ReturnMirrorStakes(Database& database);

/// When the next admission and the next heart arrive: every four hours, starting at midnight.
int NextTicketTime(int now);

/// The tickets of a new player.
InventoryTicket StartTickets(int now);

/// The player's tickets, including those that have arrived since they were saved.
InventoryTicket ReadTickets(const FunctionCall& call);

}  // namespace Viza
