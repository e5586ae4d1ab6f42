#include <gtest/gtest.h>
#include <sys/resource.h>
#include <unistd.h>

#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <string>

/// Raises the limit of open files. Some tests keep both ends of hundreds of connections open, and most
/// systems only allow 1,024 files by default.
static void AllowManyFiles() {
  rlimit files{};
  getrlimit(RLIMIT_NOFILE, &files);
  files.rlim_cur = std::max(files.rlim_cur, std::min<rlim_t>(files.rlim_max, 4'096));
  setrlimit(RLIMIT_NOFILE, &files);
}

/// The settings of builds with sanitizers. System libraries don't free all of their memory at exit, so leaks
/// aren't reported. If there isn't enough memory, malloc returns null as it does without sanitizers.
/// addr2line names the functions in reports; the default program for this belongs to a package that isn't
/// installed.
extern "C" const char* __asan_default_options() {
  return "detect_leaks=0:allocator_may_return_null=1:external_symbolizer_path=/usr/bin/addr2line";
}

int main(int count, char** arguments) {
  AllowManyFiles();
  setenv("ASAN_OPTIONS", __asan_default_options(), false);  // for the programs that tests start
  // Prints each line at once, so that a crash doesn't lose the last ones.
  std::setvbuf(stdout, nullptr, _IOLBF, 0);
  ::testing::InitGoogleTest(&count, arguments);
  if (count > 1) {
    std::printf("Unknown argument %s. To choose tests, use --gtest_filter='NAME*'.\n", arguments[1]);
    return 1;
  }
  // Without this, a test that ends the program would pass, and the tests after it wouldn't run. The child
  // processes of EXPECT_EXIT may end.
  static pid_t s_testingProcess = getpid();  // 0 after the last test
  std::atexit([] {
    if (getpid() != s_testingProcess) return;
    const auto* test = ::testing::UnitTest::GetInstance()->current_test_info();
    const std::string name = test ? std::string(test->test_suite_name()) + '.' + test->name() : "A test";
    std::printf("%s has ended the program.\n", name.c_str());
    std::_Exit(1);
  });
  const int result = RUN_ALL_TESTS();
  s_testingProcess = 0;
  if (::testing::UnitTest::GetInstance()->test_to_run_count() > 0) return result;
  std::puts("No test matches the filter.");
  return 1;
}
