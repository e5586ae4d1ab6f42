#pragma once
#include <concepts>
#include <functional>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>

#include "engine/using_engine.h"

namespace Engine {

enum class LogLevel { Info, Warning, Error };

/// Writes a line to the log. It must never contain secrets.
void Log(std::string_view line);
void LogWarning(std::string_view line);
void LogError(std::string_view line);
/// Logs each line of the text separately. The other functions replace line breaks by spaces.
void LogLines(LogLevel level, const std::string& text);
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

/// Writes log lines, for example to a file. Lines can contain text from strangers, who could otherwise add
/// lines of their own or control the terminal. So `write` receives a line as ToVisibleLine returns it.
class LogSink {
 public:
  LogSink() = default;
  template <std::invocable<LogLevel, std::string_view> Function>
  requires(!std::same_as<std::remove_cvref_t<Function>, LogSink>)
  explicit(false) LogSink(Function&& write) : m_write(std::forward<Function>(write)) {}

  void operator()(LogLevel level, std::string_view line) const;
  explicit operator bool() const { return m_write != nullptr; }

 private:
  std::function<void(LogLevel, std::string_view)> m_write;
};

/// Sets where the log lines of the current world go. Without a sink, they go to the console.
void SetLogSink(LogSink sink);

}  // namespace Engine
