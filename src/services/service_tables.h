#pragma once
#include <filesystem>

#include "records/quests.h"
#include "rules/service_tables.h"

namespace Viza {

/// Tables of the server, such as the templates of the players' quests, missions and mail.
struct ServiceTables {
  QuestTemplates quests;
  PlayerData_SevenDaysMission sevenDaysMission;  // the time fields aren't set
  OrderedMap<std::string, MailTemplate> mails;
  Promotions promotions;
  std::vector<std::string> rivalNames;  // names of invented rivals for short leaderboards
  bool isSeasonPassFree = false;

  /// Returns the tables of the current world. Call it in the server's world.
  static ServiceTables& Instance();
  /// Reads the tables in the content folder. Throws with the file's name and the cause if one is broken.
  void Read(const std::filesystem::path& content);
};

}  // namespace Viza
