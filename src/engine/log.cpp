#include "engine/log.h"

#include <cstdio>
#include <exception>
#include <string>

#include "engine/world.h"

namespace Engine {

static PerWorld<LogSink> s_sink;

static void WriteLine(LogLevel level, std::string_view line) {
  if (World::HasCurrent() && s_sink.Get()) return s_sink.Get()(level, line);
  std::FILE* out = level == LogLevel::Info ? stdout : stderr;
  std::fprintf(out, "%.*s\n", static_cast<int>(line.size()), line.data());
}

void Log(std::string_view line) { WriteLine(LogLevel::Info, line); }
void LogWarning(std::string_view line) { WriteLine(LogLevel::Warning, line); }
void LogError(std::string_view line) { WriteLine(LogLevel::Error, line); }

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

void SetLogSink(LogSink sink) { s_sink = std::move(sink); }

}  // namespace Engine
