#pragma once
#include <string_view>

/// Collects data for analysing failures: facts and steps that are added to the next crash report, and
/// failures that didn't end the program. This implementation writes them to a local log.
namespace Viza::CrashReports {

void SetCustomKey(std::string_view key, std::string_view value);
void Log(std::string_view message);
void RecordException(std::string_view what);

}  // namespace Viza::CrashReports
