#include "engine/device/assets.h"

#include <algorithm>
#include <system_error>

#include "engine/device/whole_file.h"

namespace Engine {

/// Returns the folder `assets` that contains `file` and is closest above the program. Returns an empty path
/// if there is none.
static std::filesystem::path FindAssetFolderAbove(std::filesystem::path program, const char* file) {
  std::error_code ignored;
  while (program.has_relative_path()) {
    program = program.parent_path();
    if (std::filesystem::exists(program / "assets" / file, ignored)) return program / "assets";
  }
  return {};
}

static AssetFolders FindAssetFolders() {
  std::error_code ignored;
  const std::filesystem::path program = std::filesystem::read_symlink("/proc/self/exe", ignored);
  const std::filesystem::path installed = program.parent_path().parent_path() / "share/tower-quorin";
  const std::filesystem::path source = FindAssetFolderAbove(program, "templates");
  const std::filesystem::path built = FindAssetFolderAbove(program, "BuildInfo.json");
  const bool isInstalled = std::filesystem::exists(installed / "templates", ignored);
  if (isInstalled || source.empty() || built.empty()) return {installed, installed, true};
  return {source, built, false};
}

const AssetFolders& GetAssetFolders() {
  static const AssetFolders folders = FindAssetFolders();
  return folders;
}

std::optional<std::string> ReadAsset(std::string_view name) {
  const std::filesystem::path path(name);
  if (path.is_absolute() || std::ranges::find(path, "..") != path.end()) return std::nullopt;
  for (const std::filesystem::path& folder : {GetAssetFolders().source, GetAssetFolders().built})
    if (auto content = ReadWholeFile(folder / path)) return content;
  return std::nullopt;
}

}  // namespace Engine
