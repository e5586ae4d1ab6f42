#pragma once
#include <filesystem>
#include <optional>
#include <string>
#include <string_view>

#include "engine/using_engine.h"

namespace Engine {

/// The folders with the files that came with the program, which never writes there.
struct AssetFolders {
  std::filesystem::path source;  // templates and content: assets/ of the project
  std::filesystem::path built;   // what the build has rendered: pictures, sounds, the waves of dungeons
  bool isInstalled = false;      // whether the program comes from the package. Both folders are the same then
};

/// Returns where the assets are: beside an installed program, otherwise in the project and its build folder.
const AssetFolders& GetAssetFolders();

/// Reads a file that came with the program, by its path below assets/, such as
/// "content/titledata/skills.json". Returns nullopt if there is no such file.
std::optional<std::string> ReadAsset(std::string_view name);

}  // namespace Engine
