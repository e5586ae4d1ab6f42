#include "services/counting_log.h"

#include <cstdio>
#include <memory>
#include <string>
#include <unordered_map>

#include "engine/clock.h"
#include "engine/world.h"

namespace Viza {
namespace {

constexpr std::size_t kLongestLine = 1'000;
constexpr std::size_t kMostInAMinute = 3'000;

class Counter {
 public:
  explicit Counter(LogSink sink) : m_sink(std::move(sink)) {}

  void Take(LogLevel level, std::string_view line) {
    const std::int64_t minute = World::Current().GetClock().UnixSeconds() / 60;
    if (minute != m_minute) Report();
    m_minute = minute;
    std::string shown(line.substr(0, kLongestLine));
    if (shown.size() < line.size()) shown += "… (" + std::to_string(line.size()) + " letters)";
    if (m_seen.size() >= kMostInAMinute && !m_seen.contains(shown)) {
      ++m_others;
    } else if (++m_seen[shown] == 1) {
      Say(level, shown);
    }
  }

 private:
  void Say(LogLevel level, const std::string& line) {
    if (m_sink) return m_sink(level, line);
    std::fprintf(level == LogLevel::Info ? stdout : stderr, "%s\n", line.c_str());
  }
  void Report() {
    for (const auto& [line, count] : m_seen)
      if (count > 1) Say(LogLevel::Info, std::to_string(count - 1) + " times more: " + line);
    if (m_others > 0) Say(LogLevel::Warning, std::to_string(m_others) + " further lines were left out");
    m_seen.clear();
    m_others = 0;
  }

  LogSink m_sink;
  std::int64_t m_minute = 0;
  std::unordered_map<std::string, int> m_seen;  // in this minute
  int m_others = 0;
};

}  // namespace

LogSink CountingLog(LogSink sink) {
  return [counter = std::make_shared<Counter>(std::move(sink))](LogLevel level, std::string_view line) {
    counter->Take(level, line);
  };
}

}  // namespace Viza
