#pragma once
#include <gtest/gtest.h>

#include "engine/log.h"

namespace Engine {

/// For the services of a test, which have a world of their own: an error that they log fails it.
inline LogSink NoErrors() {
  return [](LogLevel level, std::string_view line) { EXPECT_NE(level, LogLevel::Error) << line; };
}

}  // namespace Engine
