#pragma once
#include <stdlib.h>

#include <filesystem>
#include <fstream>
#include <sstream>
#include <string>
#include <string_view>

#include "engine/in_game.h"

namespace Engine {

/// A new folder on disk, deleted together with this object.
class TemporaryFolder {
 public:
  TemporaryFolder() {
    std::string name = (std::filesystem::temp_directory_path() / "tower-quorin-XXXXXX").string();
    path = mkdtemp(name.data());
  }
  ~TemporaryFolder() { std::filesystem::remove_all(path); }
  TemporaryFolder(const TemporaryFolder&) = delete;

  std::string Read(std::string_view name) const {
    std::ostringstream content;
    content << std::ifstream(path / name).rdbuf();
    return content.str();
  }
  void Write(std::string_view name, std::string_view content) const { std::ofstream(path / name) << content; }

  std::filesystem::path path;
};

}  // namespace Engine
