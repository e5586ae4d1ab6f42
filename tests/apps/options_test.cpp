#include <gtest/gtest.h>

#include <cstdio>
#include <filesystem>

namespace Viza {
namespace {

/// What a program beside this one says, and its exit code.
std::pair<std::string, int> RunProgram(const std::string& command) {
  const auto folder = std::filesystem::read_symlink("/proc/self/exe").parent_path();
  FILE* output = popen((folder / command).string().append(" 2>&1").c_str(), "r");
  std::string said;
  for (int letter = std::fgetc(output); letter != EOF; letter = std::fgetc(output))
    said += static_cast<char>(letter);
  return {said, pclose(output)};
}

TEST(Programs, NameAnOptionThatTheyDontKnow) {
  for (const std::string program : {"game", "services", "bot", "simulate", "picture"}) {
    const auto [said, code] = RunProgram(program + " --servces http://localhost");
    EXPECT_NE(said.find("--servces"), std::string::npos) << program << ": " << said;
    EXPECT_NE(code, 0) << program;
    EXPECT_EQ(RunProgram(program + " --help").second, 0) << program;
  }
}

}  // namespace
}  // namespace Viza
