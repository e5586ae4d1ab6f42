#pragma once
#include <optional>
#include <string>
#include <string_view>

#include "engine/using_engine.h"

/// Reads and writes whole files in the world's data folder, by their names. Without a data folder, the files
/// are kept in memory. Names may come from outside, so unsafe ones are refused, such as a path to another
/// folder, or preferences.json, which belongs to other code.
namespace Engine::DataFiles {

bool IsAllowedName(std::string_view name);

/// Returns the path of the data folder if this program has no permission to read it. Otherwise returns the
/// path of a file in it that the program has no permission to read, or an empty string. Checked only at the
/// first call.
const std::string& UnreadablePath();

/// Returns nullopt if the file is missing or can't be read, or if the name is refused.
std::optional<std::string> Read(std::string_view name);
/// Returns false if the name is refused or writing fails. Logs a failed write.
bool Write(std::string_view name, std::string_view content);
/// Renames a damaged file in the data folder, so that its content isn't overwritten. Does nothing if it is
/// missing.
void RenameDamaged(std::string_view name, const std::string& problem);
void Remove(std::string_view name);

}  // namespace Engine::DataFiles
