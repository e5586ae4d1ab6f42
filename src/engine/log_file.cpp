#include "engine/log_file.h"

#include <cstdio>
#include <memory>

namespace Engine {

LogSink LogIntoFile(const std::filesystem::path& file) {
  std::error_code problem;
  std::filesystem::create_directories(file.parent_path(), problem);
  std::filesystem::rename(file, file.string() + ".old", problem);
  const std::shared_ptr<std::FILE> out(std::fopen(file.c_str(), "w"), [](std::FILE* f) { f && std::fclose(f); });
  if (!out) return {};  // then the console must do
  return [out](LogLevel level, std::string_view line) {
    constexpr const char* kMarks[] = {"", "Warning: ", "Error: "};
    std::fprintf(out.get(), "%s%.*s\n", kMarks[static_cast<int>(level)], static_cast<int>(line.size()),
                 line.data());
    if (level != LogLevel::Info) std::fflush(out.get());
  };
}

}  // namespace Engine
