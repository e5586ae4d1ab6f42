/*
 * Passes keys, messages and exceptions to the crash reporter. Messages also go to the engine's
 * log, whereas keys and exceptions don't. Of an exception only the what() text is kept, not its
 * type.
 */
#pragma once
#include <exception>
#include <string>
#include <string_view>

#include "engine/log.h"
#include "online/platform/crash_reports.h"

namespace Viza::CrashReportExtensions {

inline void SetCustomKey(std::string_view key, std::string_view value) {
  CrashReports::SetCustomKey(key, value);
}
inline void QuickMatchCustomKey(std::string_view key, std::string_view value) {
  SetCustomKey("QuickMatch-" + std::string(key), value);
}
inline void Log(std::string_view message) {
  CrashReports::Log(message);
  Engine::Log(message);
}
inline void LogException(const std::exception& exception) { CrashReports::RecordException(exception.what()); }

}  // namespace Viza::CrashReportExtensions
