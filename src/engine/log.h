#pragma once
#include <functional>
#include <string_view>

#include "engine/in_game.h"

namespace Engine {

enum class LogLevel { Info, Warning, Error };

/// One line for the people who run the game. Secrets never belong here.
void Log(std::string_view line);
void LogWarning(std::string_view line);
void LogError(std::string_view line);
/// Inside a catch block: says what failed where, and lets the frame go on.
void LogException(std::string_view where);

/// Makes a call whose failure must not end the frame: it is logged, with the place.
template <class F>
void Guard(std::string_view where, F&& call) {
  try {
    call();
  } catch (...) {
    LogException(where);
  }
}

/// Where the lines of this world go; nothing set means the console.
using LogSink = std::function<void(LogLevel, std::string_view)>;
void SetLogSink(LogSink sink);

}  // namespace Engine
