#include <gtest/gtest.h>
#include <sys/resource.h>

#include <algorithm>
#include <cstdio>

/// Some tests hold both ends of hundreds of connections, and most systems begin with 1,024 files.
static void AllowManyFiles() {
  rlimit files{};
  getrlimit(RLIMIT_NOFILE, &files);
  files.rlim_cur = std::max(files.rlim_cur, std::min<rlim_t>(files.rlim_max, 4'096));
  setrlimit(RLIMIT_NOFILE, &files);
}

int main(int count, char** arguments) {
  AllowManyFiles();
  std::setvbuf(stdout, nullptr, _IOLBF, 0);  // a crash would take the last lines with it
  ::testing::InitGoogleTest(&count, arguments);
  return RUN_ALL_TESTS();
}
