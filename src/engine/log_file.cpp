#include "engine/log_file.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <chrono>
#include <cstdio>
#include <memory>

#include "engine/device/zoned_time.h"

namespace Engine {

static bool IsInUse(const std::filesystem::path& file) {
  const int log = ::open(file.c_str(), O_WRONLY | O_CLOEXEC);
  if (log < 0) return false;
  const bool isFree = ::flock(log, LOCK_EX | LOCK_NB) == 0;
  ::close(log);
  return !isFree;
}

LogSink OpenLogFile(const std::filesystem::path& file) {
  if (IsInUse(file)) return {};
  std::error_code problem;
  std::filesystem::create_directories(file.parent_path(), problem);
  std::filesystem::rename(file, file.string() + ".old", problem);
  const std::shared_ptr<std::FILE> out(std::fopen(file.c_str(), "we"), [](std::FILE* f) {
    if (f) std::fclose(f);
  });
  if (!out) return {};
  ::flock(::fileno(out.get()), LOCK_EX | LOCK_NB);
  return [out](LogLevel level, std::string_view line) {
    constexpr const char* kMarks[] = {"", "Warning: ", "Error: "};
    const auto now = std::chrono::floor<std::chrono::seconds>(std::chrono::system_clock::now());
    std::fprintf(out.get(), "%s %s%.*s\n", ToIso8601({now}).c_str(), kMarks[static_cast<int>(level)],
                 static_cast<int>(line.size()), line.data());
    std::fflush(out.get());
  };
}

}  // namespace Engine
