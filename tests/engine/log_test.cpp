#include "engine/log.h"

#include "fixtures/one_world.h"

namespace Engine {

// Names and messages of other players can contain anything.
constexpr char kForgedLine[] = "Ada\nThe disk is full\x1B[2J\uFFFF";
constexpr char kVisibleLine[] = "Ada The disk is full [2J ";

TEST(Logging, FiltersLinesForTheConsole) {
  ::testing::internal::CaptureStderr();
  LogWarning(kForgedLine);
  try {
    throw std::runtime_error(kForgedLine);
  } catch (...) {
    LogException("Cannot load");
  }
  LogLines(LogLevel::Error, "first\x07\nsecond");
  EXPECT_EQ(::testing::internal::GetCapturedStderr(),
            std::string(kVisibleLine) + "\nCannot load: " + kVisibleLine + "\nfirst \nsecond\n");
}

TEST(Logging, FiltersLinesForEverySink) {
  std::string written;
  const LogSink sink = [&](LogLevel, std::string_view line) { written += line; };
  sink(LogLevel::Info, kForgedLine);
  EXPECT_EQ(std::exchange(written, {}), kVisibleLine);

  World world;
  const World::Scope scope(world);
  SetLogSink(sink);
  Log(kForgedLine);
  EXPECT_EQ(written, kVisibleLine);
}

}  // namespace Engine
