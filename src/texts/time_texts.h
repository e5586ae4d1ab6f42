#pragma once
#include <string>

#include "rules/time_helper.h"

/// Time in the player's words.
namespace Viza::TimeHelper {

/// What is left: "3 d", "47 h", "59min 30sec".
std::string ToString(Ticks left);
std::string GetRemainingTextAlt(std::int32_t timestamp);
std::string ToHoursMinutesString(Ticks left);
std::string ToMinutesSecondsString(Ticks left);
std::string ToSeconds(Ticks left);
/// The largest unit alone.
std::string ToShortString(Ticks left);
/// "01:03:04", without whole days.
std::string GetRemainingText(Ticks left);
std::string GetRemainingText(std::int32_t timestamp);

/// How old a message of the clan is: "just now", "3h 12min", "1 d".
namespace ClanMessage {
std::string ToLastTime(DateTime time);
}

}  // namespace Viza::TimeHelper

/// What is left until a time stamp of Unix seconds, or has passed since then, for labels.
namespace Viza::Texts {

/// A countdown with small units: "25h 01min 01sec".
std::string GetTimeLeft(std::int32_t seconds);
std::string GetExpiredText(std::int32_t timestamp);
std::string GetEndsInText(std::int32_t timestamp);
std::string GetStartsInText(std::int32_t timestamp);
std::string GetEndedAtString(std::int32_t timestamp);

}  // namespace Viza::Texts
