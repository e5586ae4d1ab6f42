#pragma once
#include <filesystem>

#include "records/quests.h"
#include "rules/service_tables.h"

namespace Viza {

/// What the services make each player's quests, missions and mails from, and what opens when.
struct ServiceTables {
  QuestTemplates quests;
  PlayerData_SevenDaysMission sevenDaysMission;  // without its times
  OrderedMap<std::string, MailTemplate> mails;
  Promotions promotions;
  std::vector<std::string> rivals;  // names of those who fill up short leaderboards
  bool isSeasonPassFree = false;

  /// Those of the services' own world.
  static ServiceTables& Instance();
  /// Reads the tables in the content's folder. A broken one throws, with its name and the cause.
  void Read(const std::filesystem::path& content);
};

}  // namespace Viza
