#pragma once
#include <optional>

#include "rules/time_helper.h"

namespace Viza::TimeHelper {

/// Parses a date such as "2026-01-05T00:00Z", optionally with seconds or another time zone. Returns nothing
/// for any other text.
std::optional<DateTime> ReadDate(std::string_view text);

}  // namespace Viza::TimeHelper
