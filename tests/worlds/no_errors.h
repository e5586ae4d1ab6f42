#pragma once
#include <gtest/gtest.h>

#include "engine/log.h"

namespace Engine {

/// Returns a log sink for the server of a test. An error that the server logs fails the test.
inline LogSink NoErrors() {
  return [](LogLevel level, std::string_view line) { EXPECT_NE(level, LogLevel::Error) << line; };
}

}  // namespace Engine
