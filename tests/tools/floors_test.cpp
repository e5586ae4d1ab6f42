#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <regex>

namespace {

namespace fs = std::filesystem;

const fs::path kSource = fs::path(ASSETS_SOURCE).parent_path() / "src";

std::string TopOf(const std::string& path) { return path.substr(0, path.find('/')); }

template <class F>
void ForEachMatch(const fs::path& file, const std::regex& pattern, F take) {
  std::ifstream in(file);
  for (std::string line; std::getline(in, line);)
    if (std::smatch found; std::regex_search(line, found, pattern)) take(found[1].str());
}

/// The top folders as the map lists them, from the ground up.
std::vector<std::string> Floors() {
  std::vector<std::string> floors;
  ForEachMatch(kSource / "README.md", std::regex("^\\| `(\\w+)/`"),
               [&](const std::string& floor) { floors.push_back(floor); });
  return floors;
}

TEST(Floors, EachStandsOnThoseBelow) {
  const std::vector<std::string> floors = Floors();
  const auto height = [&](const std::string& floor) {
    return std::ranges::find(floors, floor) - floors.begin();
  };
  const std::regex include("^#include \"(\\w+/[^\"]+)\"");
  for (const auto& entry : fs::recursive_directory_iterator(kSource)) {
    const std::string file = fs::relative(entry.path(), kSource).string();
    if (!entry.is_regular_file() || file.find('/') == std::string::npos) continue;
    EXPECT_TRUE(std::ranges::count(floors, TopOf(file)))
        << file << ": the map in src/README.md lacks its folder";
    ForEachMatch(entry.path(), include, [&](const std::string& included) {
      EXPECT_LE(height(TopOf(included)), height(TopOf(file)))
          << file << " includes " << included << ", from above";
      EXPECT_TRUE(TopOf(included) != "services" || TopOf(file) == "services" || TopOf(file) == "bots")
          << file << " includes " << included << ": the game reaches the services only through `online`";
    });
  }
}

}  // namespace
