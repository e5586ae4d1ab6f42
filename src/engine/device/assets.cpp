#include "engine/device/assets.h"

#include <algorithm>
#include <filesystem>

#include "engine/device/whole_file.h"

namespace Engine {

std::optional<std::string> ReadAsset(std::string_view name) {
  const std::filesystem::path path(name);
  if (path.is_absolute() || std::ranges::find(path, "..") != path.end()) return std::nullopt;
  for (const char* folder : {ASSETS_SOURCE, ASSETS_BUILT})
    if (auto content = ReadWholeFile(folder / path)) return content;
  return std::nullopt;
}

}  // namespace Engine
