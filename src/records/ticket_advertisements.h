#pragma once
#include "engine/describe.h"
#include "rules/time_helper.h"

namespace Viza {

/// How many advertisements the player watched for each kind of ticket on the day of `lastWatched`. To get
/// today's number, call CountWatchedToday.
struct TicketAdvertisements {
  static constexpr int kMaxPerDay = 3;

  int admissions = 0;
  int hearts = 0;
  int lastWatched = 0;  // Unix seconds

  int CountWatchedToday(int TicketAdvertisements::* kind, int now) const {
    return TimeHelper::GetDayDiffThan(lastWatched, now) == 0 ? this->*kind : 0;
  }
  void AddWatched(int TicketAdvertisements::* kind, int now) {
    if (TimeHelper::GetDayDiffThan(lastWatched, now) != 0) *this = {};
    ++(this->*kind);
    lastWatched = now;
  }
};
BOOST_DESCRIBE_STRUCT(TicketAdvertisements, (), (admissions, hearts, lastWatched))

}  // namespace Viza
