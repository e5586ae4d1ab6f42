#pragma once
#include "records/functions/server_function.h"
#include "records/player_records.h"

// Functions for tickets and hearts, with which players pay for games.

namespace Viza::Functions {

struct RenewTicketsReply {
  std::optional<InventoryTicket> userTicket;
};
BOOST_DESCRIBE_STRUCT(RenewTicketsReply, (), (userTicket))

/// Adds the co-op admissions and dungeon hearts that the player has received over time.
PLAIN_CALL(RenewTickets, RenewTicketsReply)

// ---- Mirror games. The ticket is paid before the search for an opponent, and returned if no game begins.

struct MirrorTicketReply {
  bool paid = true;  // false if the ticket of an earlier search was still unused
};
BOOST_DESCRIBE_STRUCT(MirrorTicketReply, (), (paid))

PLAIN_CALL(ConsumeMirrorTicket, MirrorTicketReply, "consume mirror ticket", "paid failed(2): ")
/// The server's refusal if there is no ticket to return.
inline constexpr std::string_view kNoTicketInUse = "no ticket is in use";
PLAIN_CALL(ReturnMirrorTicket, EmptyReply, "return mirror ticket", "paid failed(2): ")
PAID_CALL(MirrorModeTicketBuyAndUse, MirrorTicketReply, "mirror ticket buy and use", "paid failed(2): ")

// ---- One more heart for dungeons, or one more admission to a co-op game, for diamonds or an advertisement

struct DungeonHeartReply {
  int dh = 0;             // the player's hearts after the call
  bool refilled = false;  // true if the player paid no diamonds, for example because a heart had just arrived
};
BOOST_DESCRIBE_STRUCT(DungeonHeartReply, (), (dh, refilled))

PAID_CALL(RefillDungeonHeart, DungeonHeartReply)
struct EarnDungeonHeart {
  int RequestCount = 0;
  bool IsAdWatched = false;
  SERVER_CALL(EarnDungeonHeart, DungeonHeartReply, RequestCount, IsAdWatched)
};

struct CoopAdmissionReply {
  int addedResult = 0;  // the player's admissions after the call
  bool refilled = false;
};
BOOST_DESCRIBE_STRUCT(CoopAdmissionReply, (), (addedResult, refilled))

PAID_CALL(CoopTicketRefill, CoopAdmissionReply, "coopTicketRefill", "refill failed(2): ")
struct CoopTicketAddValue {
  static constexpr CallLogTexts kLog{"coopTicketAddValue", "refill failed(2): "};
  int RequestCount = 0;
  bool IsAdWatched = false;
  SERVER_CALL(CoopTicketAddValue, CoopAdmissionReply, RequestCount, IsAdWatched)
};

}  // namespace Viza::Functions
