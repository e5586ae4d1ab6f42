#pragma once
#include <filesystem>
#include <optional>
#include <string>
#include <string_view>

#include "engine/in_game.h"

namespace Engine {

/// The content of a file; none when it is missing or cannot be read.
std::optional<std::string> ReadWholeFile(const std::filesystem::path& path);

/// Whether something is there that this program may not read. It can hold whatever a player owns, so nobody
/// replaces it or moves it away.
bool IsLocked(const std::filesystem::path& path);

/// Replaces a file's content. Whatever happens on the way, the file holds the old content or the new one.
/// Only its owner may read it. A failure is logged, and the answer is false.
bool WriteWholeFile(const std::filesystem::path& path, std::string_view content);

/// Keeps a damaged file under another name, for somebody may still mend it, and logs that. False when it
/// stays in the way: then nothing may be written there.
bool SetFileAside(const std::filesystem::path& path, const std::string& problem);

}  // namespace Engine
