#pragma once
#include <filesystem>

#include "engine/log.h"

namespace Engine {

/// Writes the lines into a file that begins anew; the one before stays under the name with ".old". Troubles
/// are on the disk at once, the rest when there is enough of it. Empty, which is the console, where no file
/// can be written or another program writes this one.
LogSink LogIntoFile(const std::filesystem::path& file);

}  // namespace Engine
