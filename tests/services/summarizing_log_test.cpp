/*
 * Overfills a log within one minute of the world's clock, then moves the clock on to see the
 * summaries of what was held back.
 */
#include "services/summarizing_log.h"

#include "engine/clock.h"
#include "engine/format.h"
#include "fixtures/one_world.h"

namespace Viza {
namespace {

class SummarizingLogTest : public OneWorld {
 protected:
  std::vector<std::string> lines;
  // Declared after lines, which the callback appends to, so that lines is built first and
  // destroyed last.
  LogSink log = CreateSummarizingLog([this](LogLevel, std::string_view line) { lines.emplace_back(line); });
};

TEST_F(SummarizingLogTest, LimitsTheOutputPerMinute) {
  for (int i = 0; i < 5; ++i) log(LogLevel::Info, "again");
  log(LogLevel::Info, std::string(570'000, 'x'));
  EXPECT_EQ(lines.size(), 2u);
  EXPECT_LT(lines.back().size(), 1'100u);
  // The number makes each line different, so none is a repeat. 992 - 2 = 990 get through, and
  // 2,000 - 990 = 1,010 are omitted.
  for (int i = 0; i < 2'000; ++i) log(LogLevel::Info, Format("{0:0000}", i) + std::string(96, 'x'));
  EXPECT_EQ(lines.size(), 992u);
  log(LogLevel::Error, "is still heard");
  EXPECT_EQ(lines.back(), "is still heard");

  lines.clear();
  World::Current().GetClock().SetUnixSeconds(World::Current().GetClock().UnixSeconds() + 60);
  log(LogLevel::Info, "the next minute");
  EXPECT_EQ(lines,
            (std::vector<std::string>{"4 more times: again",
                                      "1010 lines were omitted, because there were too many in a minute",
                                      "the next minute"}));
}

}  // namespace
}  // namespace Viza
