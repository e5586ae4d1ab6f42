#pragma once
#include <optional>
#include <string>
#include <string_view>

#include "engine/in_game.h"

/// Reads and writes whole files in the world's data folder, by their names. Without a folder, they are kept
/// in memory.
///
/// A name may come from outside. It is refused if it leads to another folder, or to a file that belongs to
/// other code, such as preferences.json.
namespace Engine::DataFiles {

bool IsAllowed(std::string_view name);

/// Returns the path of the data folder, or of a file in it, that this program has no permission to read.
/// Empty if there is none. Checked only at the first call.
const std::string& Locked();

/// Returns nullopt if the file is missing or can't be read, or if the name is refused.
std::optional<std::string> Read(std::string_view name);
/// Returns false if the name is refused, or if writing failed, which is logged.
bool Write(std::string_view name, std::string_view content);
/// Renames a damaged file, so that its content isn't overwritten. Does nothing if it is missing.
void SetAside(std::string_view name, const std::string& problem);
void Remove(std::string_view name);

}  // namespace Engine::DataFiles
