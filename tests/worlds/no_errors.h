#pragma once
#include <gtest/gtest.h>

#include "engine/log.h"

namespace Engine {

/// Returns a log sink that fails the test when an error is logged.
inline LogSink NoErrors() {
  return [](LogLevel level, std::string_view line) { EXPECT_NE(level, LogLevel::Error) << line; };
}

}  // namespace Engine
