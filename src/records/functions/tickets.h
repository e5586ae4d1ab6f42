#pragma once
#include "records/functions/server_function.h"
#include "records/player_records.h"

// What a game costs: tickets and hearts.

namespace Viza::Functions {

struct RenewedTickets {
  std::optional<InventoryTicket> userTicket;
};
BOOST_DESCRIBE_STRUCT(RenewedTickets, (), (userTicket))

/// Brings the tickets that have come by themselves.
PLAIN_CALL(RenewTickets, RenewedTickets)

// ---- A mirror game takes its ticket before an opponent is looked for. When there is none, it comes back.

struct MirrorEntry {
  bool paid = true;  // false: a ticket was still waiting for its game
};
BOOST_DESCRIBE_STRUCT(MirrorEntry, (), (paid))

PLAIN_CALL(ConsumeMirrorTicket, MirrorEntry, "consume mirror ticket", "paid failed(2): ")
/// So it is refused when all games that were paid for have begun.
inline constexpr std::string_view kNoTicketWaits = "no ticket is in use";
PLAIN_CALL(ReturnMirrorTicket, NoReply, "return mirror ticket", "paid failed(2): ")
PAID_CALL(MirrorModeTicketBuyAndUse, MirrorEntry, "mirror ticket buy and use", "paid failed(2): ")

// ---- One more heart for dungeons, or admission to a co-op game: for diamonds, or for an advertisement

struct Hearts {
  int dh = 0;             // those that the player has now
  bool refilled = false;  // one had come that the game did not know of: nothing was paid
};
BOOST_DESCRIBE_STRUCT(Hearts, (), (dh, refilled))

PAID_CALL(RefillDungeonHeart, Hearts)
struct EarnDungeonHeart {
  int RequestCount = 0;
  bool IsAdWatched = false;
  SERVER_CALL(EarnDungeonHeart, Hearts, RequestCount, IsAdWatched)
};

struct Admissions {
  int addedResult = 0;  // those that the player has now
  bool refilled = false;
};
BOOST_DESCRIBE_STRUCT(Admissions, (), (addedResult, refilled))

PAID_CALL(CoopTicketRefill, Admissions, "coopTicketRefill", "refill failed(2): ")
struct CoopTicketAddValue {
  static constexpr CallLog kLog{"coopTicketAddValue", "refill failed(2): "};
  int RequestCount = 0;
  bool IsAdWatched = false;
  SERVER_CALL(CoopTicketAddValue, Admissions, RequestCount, IsAdWatched)
};

}  // namespace Viza::Functions
