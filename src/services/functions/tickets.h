#pragma once
#include "records/player_records.h"
#include "services/functions/server_functions.h"

namespace Viza {

/// Admissions to co-op games and hearts for dungeons are refilled over time until the player has this many of
/// each.
inline constexpr int kMaxRefilledTickets = 3;

/// Key of a record: whether the player has paid for a mirror game that hasn't begun yet.
inline constexpr std::string_view kUnusedMirrorTicketKey = ".mirror_ticket";
inline bool HasUnusedMirrorTicket(const Account& account) {
  return account.Read<bool>(kUnusedMirrorTicketKey);
}
/// Gives back the ticket if the player has paid for a mirror game that hasn't begun yet. Returns false if
/// there is no such ticket.
bool TryRefundUnusedMirrorTicket(FunctionCall& call);
/// Records that the player's open ticket has been used for this room's game. After that,
/// TryRefundUnusedMirrorTicket no longer gives the ticket back.
void UseMirrorTicket(Account& account, const std::string& room);
/// Whether the player has paid a ticket for this room's game. Deletes the record of it, so a second call
/// returns false.
bool ConsumeMirrorPayment(Account& account, std::string_view room);
/// Gives back the ticket that the player has paid for this room's game, if there is a record of it.
void RefundMirrorPayment(Account& account, std::string_view room);
/// Gives back the tickets for all mirror games that were interrupted when the server stopped.
void RefundInterruptedMirrorGames(Database& database);

/// Returns when the next admission and the next heart arrive, in Unix seconds. Both arrive every four hours,
/// starting at midnight UTC.
int GetNextTicketTime(int now);

/// The tickets of a new player.
InventoryTicket MakeStartTickets(int now);

/// The player's tickets, including those that have arrived since they were saved.
InventoryTicket ReadTickets(const FunctionCall& call);

}  // namespace Viza
