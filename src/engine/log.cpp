#include "engine/log.h"

#include <cstdio>
#include <exception>
#include <sstream>
#include <string>

#include "engine/unicode.h"
#include "engine/world.h"

namespace Engine {

static PerWorld<LogSink> s_sink;

static void WriteToConsole(LogLevel level, std::string_view line) {
  std::FILE* out = level == LogLevel::Info ? stdout : stderr;
  std::fprintf(out, "%.*s\n", static_cast<int>(line.size()), line.data());
}

static void WriteLine(LogLevel level, std::string_view line) {
  if (World::HasCurrent() && s_sink.Get()) return s_sink.Get()(level, line);
  const LogSink console = WriteToConsole;
  console(level, line);
}

void Log(std::string_view line) { WriteLine(LogLevel::Info, line); }
void LogWarning(std::string_view line) { WriteLine(LogLevel::Warning, line); }
void LogError(std::string_view line) { WriteLine(LogLevel::Error, line); }

void LogLines(LogLevel level, const std::string& text) {
  std::istringstream lines(text);
  for (std::string line; std::getline(lines, line);) WriteLine(level, line);
}

void LogException(std::string_view where) {
  const std::string location(where);
  try {
    throw;
  } catch (const std::exception& e) {
    LogError(location + ": " + e.what());
  } catch (...) {
    LogError(location + ": unknown exception");
  }
}

void LogSink::operator()(LogLevel level, std::string_view line) const { m_write(level, ToVisibleLine(line)); }

void SetLogSink(LogSink sink) { s_sink = std::move(sink); }

}  // namespace Engine
