#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <map>
#include <regex>

namespace {

namespace fs = std::filesystem;

const fs::path kSourceFolder = fs::path(ASSETS_SOURCE).parent_path() / "src";

std::string TopFolderOf(const std::string& path) { return path.substr(0, path.find('/')); }

template <class F>
void ForEachMatch(const fs::path& file, const std::regex& pattern, F take) {
  std::ifstream in(file);
  for (std::string line; std::getline(in, line);)
    if (std::smatch found; std::regex_search(line, found, pattern)) take(found[1].str());
}

/// Returns the folders in the first table of src/README.md, from the lowest layer up.
std::vector<std::string> ReadLayers() {
  std::vector<std::string> layers;
  const std::regex row("^\\| `([\\w/]+/)`");
  std::ifstream map(kSourceFolder / "README.md");
  for (std::string line; std::getline(map, line) && line != "## Folders";)
    if (std::smatch found; std::regex_search(line, found, row)) layers.push_back(found[1].str());
  return layers;
}

TEST(Layers, NeverIncludeHigherLayers) {
  const std::vector<std::string> layers = ReadLayers();
  /// Returns the layer of the innermost listed folder that contains the file. 0 is the lowest layer.
  const auto height = [&](const std::string& path) {
    std::size_t best = layers.size();
    for (std::size_t i = 0; i < layers.size(); ++i)
      if (path.starts_with(layers[i]) && (best == layers.size() || layers[i].size() > layers[best].size()))
        best = i;
    return best;
  };
  const std::regex include("^#include \"(\\w+/[^\"]+)\"");
  for (const auto& entry : fs::recursive_directory_iterator(kSourceFolder)) {
    const std::string file = fs::relative(entry.path(), kSourceFolder).string();
    if (!entry.is_regular_file() || file.find('/') == std::string::npos) continue;
    EXPECT_LT(height(file), layers.size())
        << file << ": the first table of src/README.md doesn't list its folder";
    ForEachMatch(entry.path(), include, [&](const std::string& included) {
      EXPECT_LE(height(included), height(file))
          << file << " can't include " << included << ", which comes later in the table of src/README.md";
      EXPECT_TRUE(TopFolderOf(included) != "services" || TopFolderOf(file) == "services" ||
                  TopFolderOf(file) == "bots")
          << file << " includes " << included << ": the game may only use the server through `online`";
    });
  }
}

/// `heights` contains the layer of each folder in src/player; 0 is the lowest. A file may only include files
/// of its own layer or of lower ones.
TEST(Layers, PlayerFoldersNeverIncludeHigherLayers) {
  const std::map<std::string, int> heights{{"changes", 0}, {"badges", 0},  {"guidance", 0}, {"backend", 1},
                                           {"clans", 1},   {"session", 2}, {"lobby", 2}};
  const auto height = [&](const std::string& file) {  // files directly in src/player are in the lowest layer
    return file.find('/') == std::string::npos ? 0 : heights.at(TopFolderOf(file));
  };
  const std::regex include("^#include \"player/([^\"]+)\"");
  for (const auto& entry : fs::recursive_directory_iterator(kSourceFolder / "player")) {
    if (!entry.is_regular_file()) continue;
    const std::string file = fs::relative(entry.path(), kSourceFolder / "player").string();
    ForEachMatch(entry.path(), include, [&](const std::string& included) {
      EXPECT_LE(height(included), height(file))
          << file << " includes " << included << ", which is in a higher layer";
    });
  }
}

}  // namespace
