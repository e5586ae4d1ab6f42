#pragma once
#include <filesystem>

#include "engine/log.h"

namespace Engine {

/// Returns a sink that writes each line with its time to a new file. It writes immediately, so that no line
/// is lost in a crash. A previous file gets ".old" added to its name. If the file can't be written or another
/// program is using it, returns an empty sink, which means the console.
LogSink OpenLogFile(const std::filesystem::path& file);

}  // namespace Engine
