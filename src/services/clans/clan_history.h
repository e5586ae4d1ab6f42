#pragma once
#include <string>

#include "records/clans/clan_chat_records.h"
#include "services/database.h"

namespace Viza {

/// What has been said in the clans in the last four weeks.
class ClanHistory {
 public:
  explicit ClanHistory(Database& database) : m_database(database) {}
  static void MakeTables(Database& database);

  void Keep(const std::string& clan, const std::string& text, std::int64_t now);
  /// The newest page, or the one before the last that was read.
  GetClanChatResponse::DataField Read(const GetClanChatResponse::RequestParam& request,
                                      std::int64_t now) const;

 private:
  Database& m_database;
};

}  // namespace Viza
