#pragma once
#include <filesystem>

namespace Engine {

/// Returns the folder in which programs store this user's data. It may not exist yet.
std::filesystem::path UserDataFolder();

}  // namespace Engine
