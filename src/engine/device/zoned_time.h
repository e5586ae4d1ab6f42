#pragma once
#include <chrono>
#include <cstdint>
#include <optional>
#include <ratio>
#include <string>
#include <string_view>

#include "engine/in_game.h"

namespace Engine {

/// A moment, and how far local time is ahead of UTC at the place where it was noted.
struct ZonedTime {
  std::chrono::sys_time<std::chrono::duration<std::int64_t, std::ratio<1, 10'000'000>>> utc;
  std::chrono::minutes offset{0};

  /// Of the current world, at this machine's place.
  static ZonedTime Now();
  bool operator==(const ZonedTime&) const = default;
};

/// ISO 8601 as in "2024-05-01T18:30:00.25+09:00": up to seven digits of a second, without zeros at the end.
std::string ToIso8601(const ZonedTime& time);
/// Reads the same, also with "Z" for UTC; nothing when the text is anything else.
std::optional<ZonedTime> FromIso8601(std::string_view text);

}  // namespace Engine
