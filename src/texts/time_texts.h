#pragma once
#include <string>

#include "rules/time_helper.h"

namespace Viza::TimeHelper {

/// Formats the remaining time: "3 d", "47 h", "59min 30sec".
std::string ToString(Ticks remaining);
std::string GetRemainingTextAlt(std::int32_t timestamp);
std::string ToHoursMinutesString(Ticks remaining);
std::string ToMinutesSecondsString(Ticks remaining);
std::string ToSeconds(Ticks remaining);
/// Returns only the largest unit: "3 d".
std::string ToShortString(Ticks remaining);
/// Returns the remaining time as "01:03:04", without whole days.
std::string GetRemainingText(Ticks remaining);
std::string GetRemainingText(std::int32_t timestamp);

/// Formats the age of a clan message: "just now", "3h 12min", "1 d".
namespace ClanMessage {
std::string ToLastTime(DateTime time);
}

}  // namespace Viza::TimeHelper

/// Formats remaining and elapsed times for labels. Timestamps are in Unix seconds.
namespace Viza::Texts {

/// Formats a countdown with its units in a smaller font: "25h 01min 01sec".
std::string GetTimeLeft(std::int32_t seconds);
std::string GetExpiredText(std::int32_t timestamp);
std::string GetEndsInText(std::int32_t timestamp);
std::string GetStartsInText(std::int32_t timestamp);
std::string GetEndedAtString(std::int32_t timestamp);

}  // namespace Viza::Texts
