#include "services/counting_log.h"

#include "engine/clock.h"
#include "worlds/one_world.h"

namespace Viza {
namespace {

class CountingLogTest : public OneWorld {
 protected:
  std::vector<std::string> lines;
  LogSink log = CountingLog([this](LogLevel, std::string_view line) { lines.emplace_back(line); });
};

TEST_F(CountingLogTest, WritesNoMoreThanADiskCanHold) {
  for (int i = 0; i < 5; ++i) log(LogLevel::Info, "again");
  log(LogLevel::Info, std::string(570'000, 'x'));
  EXPECT_EQ(lines.size(), 2u);
  EXPECT_LT(lines.back().size(), 1'100u);
  for (int i = 0; i < 10'000; ++i) log(LogLevel::Warning, std::to_string(i));
  EXPECT_LT(lines.size(), 3'100u);

  lines.clear();
  World::Current().GetClock().SetUnixSeconds(World::Current().GetClock().UnixSeconds() + 60);
  log(LogLevel::Info, "the next minute");
  EXPECT_EQ(lines, (std::vector<std::string>{"4 times more: again", "7002 further lines were left out",
                                             "the next minute"}));
}

}  // namespace
}  // namespace Viza
