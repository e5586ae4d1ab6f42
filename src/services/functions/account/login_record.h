#pragma once
#include <algorithm>

#include "services/functions/server_functions.h"

namespace Viza {

/// The server's record of a player's visits.
struct LoginRecord {
  int lastLogin = 0;     // Unix seconds
  int lastVisit = 0;     // Unix seconds of the last visit that `RecordDailyVisit` counted; 0: none
  bool hasNews = false;  // records have changed since the client read them
  int leftDay = 0;       // day of the monthly calendar, saved during the calendar for returning players

  /// When the player was last here, to the day. `lastLogin` alone isn't enough, because the client can stay
  /// open for weeks.
  int LastSeen() const { return std::max(lastLogin, lastVisit); }
};
BOOST_DESCRIBE_STRUCT(LoginRecord, (), (lastLogin, lastVisit, hasNews, leftDay))

inline constexpr std::string_view kLoginRecordKey = ".login";

/// Call it before each server function. The first call of a day counts as a visit, even if the client has
/// stayed open.
void RecordDailyVisit(FunctionCall& call);

}  // namespace Viza
