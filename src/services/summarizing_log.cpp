#include "services/summarizing_log.h"

#include <array>
#include <cstdio>
#include <ctime>
#include <memory>
#include <string>
#include <unordered_map>

#include "engine/clock.h"
#include "engine/world.h"

namespace Viza {
namespace {

constexpr std::size_t kMaxLineLength = 1'000;
// Bytes for each log level, so that other messages can't crowd out the errors.
constexpr std::size_t kMaxBytesPerMinute = 100'000;

class RepeatFilter {
 public:
  explicit RepeatFilter(LogSink sink) : m_sink(std::move(sink)) {}

  void Log(LogLevel level, std::string_view line) {
    const std::int64_t minute = World::Current().GetClock().UnixSeconds() / 60;
    if (minute != m_minute) WriteSummary();
    m_minute = minute;
    std::string shown(line.substr(0, kMaxLineLength));
    if (shown.size() < line.size()) shown += "… (" + std::to_string(line.size()) + " bytes in total)";
    LevelTotals& totals = m_totals[static_cast<std::size_t>(level)];
    if (const auto seen = m_loggedLines.find(shown); seen != m_loggedLines.end()) {
      ++seen->second.count;
    } else if (totals.written >= kMaxBytesPerMinute) {
      ++totals.omitted;
    } else {
      totals.written += shown.size();
      m_loggedLines[shown] = {level, 1};
      m_sink(level, shown);
    }
  }

 private:
  struct LoggedLine {
    LogLevel level;
    int count;
  };
  struct LevelTotals {
    std::size_t written = 0;  // in bytes
    int omitted = 0;          // in lines
  };
  void WriteSummary() {
    for (const auto& [line, seen] : m_loggedLines)
      if (seen.count > 1)
        m_sink(seen.level,
               std::to_string(seen.count - 1) + (seen.count == 2 ? " more time: " : " more times: ") + line);
    for (std::size_t level = 0; level < m_totals.size(); ++level)
      if (const int omitted = m_totals[level].omitted; omitted > 0)
        m_sink(static_cast<LogLevel>(level),
               std::to_string(omitted) + " lines were omitted, because there were too many in a minute");
    m_loggedLines.clear();
    m_totals = {};
  }

  LogSink m_sink;
  std::int64_t m_minute = 0;
  std::unordered_map<std::string, LoggedLine> m_loggedLines;  // the lines written in this minute
  std::array<LevelTotals, 3> m_totals{};                      // by log level, in this minute
};

}  // namespace

LogSink CreateConsoleLog(LogLevel lowest) {
  return [lowest](LogLevel level, std::string_view line) {
    if (level < lowest) return;
    const std::time_t now = std::time(nullptr);
    std::tm local{};
    localtime_r(&now, &local);
    char time[32];
    std::strftime(time, sizeof time, "%Y-%m-%d %H:%M:%S", &local);
    std::FILE* out = level == LogLevel::Info ? stdout : stderr;
    std::fprintf(out, "%s %.*s\n", time, static_cast<int>(line.size()), line.data());
    std::fflush(out);  // so that a file or the system's journal has every line at once
  };
}

LogSink CreateSummarizingLog(LogSink sink) {
  if (!sink) sink = CreateConsoleLog(LogLevel::Info);
  return [counter = std::make_shared<RepeatFilter>(std::move(sink))](LogLevel level, std::string_view line) {
    counter->Log(level, line);
  };
}

}  // namespace Viza
