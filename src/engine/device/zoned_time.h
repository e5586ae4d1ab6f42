#pragma once
#include <chrono>
#include <cstdint>
#include <optional>
#include <ratio>
#include <string>
#include <string_view>

#include "engine/using_engine.h"

namespace Engine {

/// A point in time, with an offset of local time from UTC.
struct ZonedTime {
  std::chrono::sys_time<std::chrono::duration<std::int64_t, std::ratio<1, 10'000'000>>> utc;
  std::chrono::minutes offset{0};

  /// Returns the current world's time with this machine's offset.
  static ZonedTime Now();
  bool operator==(const ZonedTime&) const = default;
};

/// Returns ISO 8601 text such as "2024-05-01T18:30:00.25+09:00". The seconds have up to seven decimals,
/// without trailing zeros.
std::string ToIso8601(const ZonedTime& time);
/// Parses text in the format of ToIso8601, also with "Z" instead of the offset. Returns nullopt if the text
/// is invalid.
std::optional<ZonedTime> FromIso8601(std::string_view text);

}  // namespace Engine
