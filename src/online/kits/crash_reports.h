#pragma once
#include <string_view>

/// What helps to understand a failure: facts and steps that go with the next crash report, and failures that
/// did not end the program. Here they end in a local log.
namespace Viza::CrashReports {

void SetCustomKey(std::string_view key, std::string_view value);
void Log(std::string_view message);
void RecordException(std::string_view what);

}  // namespace Viza::CrashReports
