#include "engine/log_file.h"

#include <gmock/gmock.h>

#include "fixtures/temporary_folder.h"

namespace Engine {

TEST(LogFile, HasOnlyOneWriterAtATime) {
  const TemporaryFolder folder;
  const std::filesystem::path file = folder.path / "log.txt";
  LogSink first = OpenLogFile(file);
  EXPECT_FALSE(OpenLogFile(file));
  first(LogLevel::Info, "first");
  EXPECT_THAT(folder.Read("log.txt"), ::testing::MatchesRegex("20..-..-..T..:..:......00 first\n"))
      << "the line should already be in the file, in case the program crashes";
  first = {};
  EXPECT_TRUE(OpenLogFile(file));
  EXPECT_EQ(std::filesystem::file_size(file), 0U);
  EXPECT_GT(std::filesystem::file_size(file.string() + ".old"), 0U);
}

}  // namespace Engine
