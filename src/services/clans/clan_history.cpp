#include "services/clans/clan_history.h"

#include <limits>

#include "engine/format.h"
#include "engine/read_number.h"

namespace Viza {

static constexpr std::int64_t kHistoryLifetimeSeconds = 28 * 86'400;
static constexpr std::int64_t kMaxTextsPerClan = 5'000;  // they can use 20 MB
static constexpr std::size_t kEntriesPerPage = 30;

/// Creates the table. It has no foreign key to the clans, because deleting all texts of a clan at once would
/// make all players wait. The texts are deleted when they are too old.
void ClanHistory::EnsureTables(Database& database) {
  database.EnsureTables(R"(
CREATE TABLE IF NOT EXISTS clan_history(
  id INTEGER PRIMARY KEY, clan TEXT NOT NULL, said INTEGER NOT NULL, body TEXT NOT NULL) STRICT;
CREATE INDEX IF NOT EXISTS clan_history_of_clan ON clan_history(clan);
CREATE INDEX IF NOT EXISTS clan_history_by_age ON clan_history(said);
)");
}

void ClanHistory::AddText(const std::string& clan, const std::string& text, std::int64_t now) {
  m_database.DeleteSomeOldRows("clan_history", "said", now - kHistoryLifetimeSeconds);
  m_database.Run("INSERT INTO clan_history(clan, said, body) VALUES(?,?,?)", clan, now, text);
  // A few at a time, because deleting many rows at once would make all players wait.
  constexpr int kMaxDeletedTexts = 10;
  m_database.Run(
      "DELETE FROM clan_history WHERE id IN "
      "(SELECT id FROM clan_history WHERE clan=? ORDER BY id DESC LIMIT ? OFFSET ?)",
      clan, kMaxDeletedTexts, kMaxTextsPerClan);
}

/// Returns a page of texts, the newest first. Orders them by row number, because the clock may have been
/// changed. The sort keys have leading zeros, because clients compare them as text.
GetClanChatResponse::DataField ClanHistory::Read(const GetClanChatResponse::RequestParam& request,
                                                 std::int64_t now) const {
  constexpr std::int64_t kNone = std::numeric_limits<std::int64_t>::max();
  const auto number = ReadNumber<std::int64_t>(request.exclusiveStartKey.registeredAt_user);
  GetClanChatResponse::DataField page;
  Rows rows = m_database.Query(
      "SELECT id, body FROM clan_history WHERE clan=? AND said>=? AND id<? ORDER BY id DESC LIMIT ?",
      request.clanId, now - kHistoryLifetimeSeconds, number.value_or(kNone), kEntriesPerPage + 1);
  while (rows.Next()) {
    if (page.Data.size() == kEntriesPerPage) {
      page.ExclusiveStartKey = {page.Data.back().RegisteredAt_user, request.clanId};
      break;
    }
    page.Data.push_back({request.clanId, rows.Text(1), Format("{0:000000000000}", rows.Int(0))});
  }
  return page;
}

}  // namespace Viza
