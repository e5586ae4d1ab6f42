#pragma once
#include <optional>

#include "rules/time_helper.h"

namespace Viza::TimeHelper {

/// Reads a date such as "2026-01-05T00:00Z", to seconds and of another zone if need be; nothing for any other
/// text.
std::optional<DateTime> ReadDate(std::string_view text);

}  // namespace Viza::TimeHelper
