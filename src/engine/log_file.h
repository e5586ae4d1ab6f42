#pragma once
#include <filesystem>

#include "engine/log.h"

namespace Engine {

/// Writes the lines into a file that begins anew; the one before stays under the name with ".old". Each
/// bears its time, and outlives a crash. Empty, which is the console, where no file can be written or another
/// program writes this one.
LogSink LogIntoFile(const std::filesystem::path& file);

}  // namespace Engine
