#include "services/counting_log.h"

#include <array>
#include <chrono>
#include <cstdio>
#include <memory>
#include <string>
#include <unordered_map>

#include "engine/clock.h"
#include "engine/device/zoned_time.h"
#include "engine/world.h"

namespace Viza {
namespace {

constexpr std::size_t kLongestLine = 1'000;
// Bytes for each log level, so that other messages can't crowd out the errors.
constexpr std::size_t kMostInAMinute = 100'000;

/// Replaces control characters. Otherwise text from clients could look like separate log lines or control the
/// terminal.
std::string InOneLine(std::string_view text) {
  std::string line(text);
  for (std::size_t i = 0; i < line.size(); ++i) {
    const auto letter = static_cast<unsigned char>(line[i]);
    const bool isLongControl = letter == 0xC2 && i + 1 < line.size() && (line[i + 1] & 0xE0) == 0x80;
    if (isLongControl) line[i + 1] = ' ';
    if (isLongControl || letter < ' ' || letter == 0x7F) line[i] = ' ';
  }
  return line;
}

class Counter {
 public:
  explicit Counter(LogSink sink) : m_sink(std::move(sink)) {}

  void Take(LogLevel level, std::string_view line) {
    const std::int64_t minute = World::Current().GetClock().UnixSeconds() / 60;
    if (minute != m_minute) Report();
    m_minute = minute;
    std::string shown = InOneLine(line.substr(0, kLongestLine));
    if (shown.size() < line.size()) shown += "… (" + std::to_string(line.size()) + " bytes in total)";
    std::size_t& written = m_written[static_cast<std::size_t>(level)];
    if (written >= kMostInAMinute && !m_seen.contains(shown)) {
      ++m_others;
    } else if (++m_seen[shown] == 1) {
      written += shown.size();
      Say(level, shown);
    }
  }

 private:
  void Say(LogLevel level, const std::string& line) {
    if (m_sink) return m_sink(level, line);
    const auto now = std::chrono::floor<std::chrono::seconds>(std::chrono::system_clock::now());
    std::FILE* out = level == LogLevel::Info ? stdout : stderr;
    std::fprintf(out, "%s %s\n", ToIso8601({now}).c_str(), line.c_str());
    std::fflush(out);
  }
  void Report() {
    for (const auto& [line, count] : m_seen)
      if (count > 1) Say(LogLevel::Info, std::to_string(count - 1) + " more times: " + line);
    if (m_others > 0)
      Say(LogLevel::Warning,
          std::to_string(m_others) + " lines were omitted, because there were too many in a minute");
    m_seen.clear();
    m_others = 0;
    m_written = {};
  }

  LogSink m_sink;
  std::int64_t m_minute = 0;
  std::unordered_map<std::string, int> m_seen;  // how often each written line has occurred in this minute
  std::array<std::size_t, 3> m_written{};
  int m_others = 0;
};

}  // namespace

LogSink CountingLog(LogSink sink) {
  return [counter = std::make_shared<Counter>(std::move(sink))](LogLevel level, std::string_view line) {
    counter->Take(level, line);
  };
}

}  // namespace Viza
