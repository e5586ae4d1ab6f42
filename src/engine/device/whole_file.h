#pragma once
#include <filesystem>
#include <optional>
#include <string>
#include <string_view>

#include "engine/using_engine.h"

namespace Engine {

/// Returns the content of a file, or nullopt if it is missing or can't be read.
std::optional<std::string> ReadWholeFile(const std::filesystem::path& path);

/// Whether this program has no permission to read the file or folder. Such a file must not be replaced or
/// moved, because it can contain a player's data.
bool IsUnreadable(const std::filesystem::path& path);

/// Replaces a file's content. If the program or the machine stops meanwhile, the file has its old content or
/// the new one. Only its owner may read it. Returns false on failure, which is logged.
bool WriteWholeFile(const std::filesystem::path& path, std::string_view content);

/// Renames a damaged file, because it may be possible to repair it, and logs the new name. Returns false if
/// the file couldn't be renamed. The caller must not overwrite it then.
bool RenameDamagedFile(const std::filesystem::path& path, const std::string& problem);

}  // namespace Engine
