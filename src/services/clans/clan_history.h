#pragma once
#include <string>

#include "records/clans/clan_chat_records.h"
#include "services/database.h"

namespace Viza {

/// The chat texts of the clans from the last four weeks, at most 5,000 of each clan.
class ClanHistory {
 public:
  explicit ClanHistory(Database& database) : m_database(database) {}
  static void EnsureTables(Database& database);

  void AddText(const std::string& clan, const std::string& text, std::int64_t now);
  /// Returns the newest texts, or those before the request's `exclusiveStartKey`.
  GetClanChatResponse::DataField Read(const GetClanChatResponse::RequestParam& request,
                                      std::int64_t now) const;

 private:
  Database& m_database;
};

}  // namespace Viza
