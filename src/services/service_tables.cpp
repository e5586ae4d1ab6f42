#include "services/service_tables.h"

#include <sstream>
#include <stdexcept>

#include "engine/device/application.h"
#include "engine/device/whole_file.h"
#include "engine/strict_json.h"
#include "engine/world.h"
#include "rules/event_mode.h"

namespace Viza {

/// Checks version_info. Its two lines are the latest version of the game and the oldest that may still play.
/// Both need a revision file: clients whose version has none may not look for a match. The server's own
/// version needs a revision file too, for the client that is delivered with the server.
static void RequireVersionFiles(const std::filesystem::path& content) {
  const auto hasRevision = [&](const std::string& version) {
    return std::filesystem::exists(content / "revision" / ("revision_" + version));
  };
  std::istringstream versions(ReadWholeFile(content / "version/version_info").value_or(""));
  for (int i = 0; i < 2; ++i) {
    std::string version;
    std::getline(versions, version);
    if (!hasRevision(version))
      throw std::runtime_error(
          "version/version_info: expected two versions with a file in revision/, not \"" + version + '"');
  }
  if (const std::string& own = Application::current->version; !hasRevision(own))
    throw std::runtime_error("revision: expected revision_" + own + ", because the server has this version");
}

ServiceTables& ServiceTables::Instance() {
  static const PerWorld<ServiceTables> s_instance;
  return s_instance;
}

void ServiceTables::Read(const std::filesystem::path& content) {
  const std::filesystem::path folder = content / "services";
  if (!std::filesystem::exists(folder)) return;
  ReadFileStrictly(quests, folder / "quests.json");
  // The file lacks the members that depend on the player, such as the times.
  ReadFileStrictly(sevenDaysMission, folder / "seven_days_mission.json", kAllMembersOptional);
  ReadFileStrictly(mails, folder / "mails.json");
  ReadFileStrictly(promotions, folder / "promotions.json");
  EventMode mode;
  // Only checked here: operators can change the file at any time, so it is read for each request.
  ReadFileStrictly(mode, content / "mode/mode", {"messageInterval"});
  RequireVersionFiles(content);
}

}  // namespace Viza
