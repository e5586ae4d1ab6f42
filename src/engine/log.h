#pragma once
#include <functional>
#include <string_view>

#include "engine/using_engine.h"

namespace Engine {

enum class LogLevel { Info, Warning, Error };

/// Writes a line to the log. It must never contain secrets.
void Log(std::string_view line);
void LogWarning(std::string_view line);
void LogError(std::string_view line);
/// Logs the current exception and where it occurred. Call it in a catch block.
void LogException(std::string_view where);

/// Calls a function. If it throws an exception, logs the exception together with `where`, and continues.
template <class F>
void CatchAndLog(std::string_view where, F&& call) {
  try {
    call();
  } catch (...) {
    LogException(where);
  }
}

/// Receives the log lines of a world. Without a sink, they go to the console.
using LogSink = std::function<void(LogLevel, std::string_view)>;
void SetLogSink(LogSink sink);

}  // namespace Engine
