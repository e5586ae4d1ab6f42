#pragma once
#include <algorithm>

#include "services/functions/server_functions.h"

namespace Viza {

/// What the services remember of a player's visits.
struct LoginRecord {
  int lastLogin = 0;     // Unix seconds
  int lastVisit = 0;     // the same for the last day that counted; 0 in records of earlier versions
  bool hasNews = false;  // records have changed since the client read them
  int leftDay = 0;       // of the month's calendar, while that of a comeback has taken its place

  /// When the player was last here, to the day: a game can stay open for weeks.
  int LastSeen() const { return std::max(lastLogin, lastVisit); }
};
BOOST_DESCRIBE_STRUCT(LoginRecord, (), (lastLogin, lastVisit, hasNews, leftDay))

inline constexpr std::string_view kLoginRecord = ".login";

/// Before each server function: the first of a day counts as a visit, also of a game that stays open.
void CountVisit(FunctionCall& call);

}  // namespace Viza
