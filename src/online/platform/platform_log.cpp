#include "online/platform/platform_log.h"

#include <filesystem>

#include "engine/clock.h"
#include "engine/world.h"

namespace Viza {

PlatformLog& PlatformLog::Instance() {
  static const PerWorld<PlatformLog> log;
  return log;
}

PlatformLog::PlatformLog() : m_file(nullptr, &std::fclose) {
  const std::filesystem::path& folder = World::Current().Settings().dataFolder;
  if (folder.empty()) return;
  std::error_code ignored;  // the game also works without a log
  std::filesystem::create_directories(folder, ignored);
  m_file.reset(std::fopen((folder / "kits.log").c_str(), "we"));
}

void PlatformLog::Write(std::string_view service, JsonObject entry) {
  if (!m_file) return;
  entry.members.insert(
      entry.members.begin(),
      {{"time", std::int64_t{World::Current().GetClock().UnixSeconds()}}, {"kit", std::string(service)}});
  const std::string line = WriteJsonText(std::move(entry)) + '\n';
  std::fwrite(line.data(), 1, line.size(), m_file.get());
}

}  // namespace Viza
