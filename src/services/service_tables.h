#pragma once
#include <filesystem>

#include "playerdata/records/quests.h"
#include "rules/service_tables.h"

namespace Viza {

/// What the services make each player's quests, missions and mails from.
struct ServiceTables {
  QuestTemplates quests;
  PlayerData_SevenDaysMission sevenDaysMission;  // without its times
  OrderedMap<std::string, MailTemplate> mails;

  /// Those of the services' own world.
  static ServiceTables& Instance();
  /// Reads a folder of tables. A broken one throws, with its name and the cause.
  void Read(const std::filesystem::path& folder);
};

}  // namespace Viza
