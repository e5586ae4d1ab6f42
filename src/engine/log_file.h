#pragma once
#include <filesystem>

#include "engine/log.h"

namespace Engine {

/// Returns a sink that writes each line with its time to a new file, immediately, so that it survives a
/// crash. A previous file gets ".old" added to its name. Returns an empty sink, which means the console, if
/// the file can't be written or another program is using it.
LogSink LogIntoFile(const std::filesystem::path& file);

}  // namespace Engine
