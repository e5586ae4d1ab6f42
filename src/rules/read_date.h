#pragma once
#include <optional>

#include "rules/time_helper.h"

namespace Viza::TimeHelper {

/// Parses a date such as "2026-01-05T00:00Z" or "2026-01-05T00:00:00+02:00". Returns nothing if the text
/// can't be parsed.
std::optional<DateTime> ReadDate(std::string_view text);

}  // namespace Viza::TimeHelper
