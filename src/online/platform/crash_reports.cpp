#include "online/platform/crash_reports.h"

#include "online/platform/platform_log.h"

namespace Viza::CrashReports {

static void Write(std::string_view key, std::string_view value) {
  PlatformLog::Instance().Write("crash reports", {{{std::string(key), std::string(value)}}});
}

void SetCustomKey(std::string_view key, std::string_view value) {
  PlatformLog::Instance().Write("crash reports",
                                {{{"key", std::string(key)}, {"value", std::string(value)}}});
}
void Log(std::string_view message) { Write("message", message); }
void RecordException(std::string_view what) { Write("exception", what); }

}  // namespace Viza::CrashReports
