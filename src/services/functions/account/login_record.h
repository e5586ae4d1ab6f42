#pragma once
#include <algorithm>

#include "services/functions/server_functions.h"

namespace Viza {

/// The server's record of a player's visits.
struct LoginRecord {
  int lastLogin = 0;     // Unix seconds
  int lastVisit = 0;     // the same for the last day that was counted; 0 in records of earlier versions
  bool hasNews = false;  // records have changed since the client read them
  int leftDay = 0;       // of the monthly calendar, while the one for returning players replaces it

  /// When the player was last here, to the day. A game can stay open for weeks without signing in again.
  int LastSeen() const { return std::max(lastLogin, lastVisit); }
};
BOOST_DESCRIBE_STRUCT(LoginRecord, (), (lastLogin, lastVisit, hasNews, leftDay))

inline constexpr std::string_view kLoginRecord = ".login";

/// Call it before each server function. The first one of a day counts as a visit, even if the game has stayed
/// open.
void CountVisit(FunctionCall& call);

}  // namespace Viza
