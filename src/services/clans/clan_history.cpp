#include "services/clans/clan_history.h"

#include <limits>

#include "engine/format.h"
#include "engine/read_number.h"

namespace Viza {

static constexpr std::int64_t kKept = 28 * 86'400;
static constexpr std::size_t kPage = 30;

void ClanHistory::Keep(const std::string& clan, const std::string& text, std::int64_t now) {
  m_database.Run("DELETE FROM clan_texts WHERE clan=? AND said<?", clan, now - kKept);
  m_database.Run("INSERT INTO clan_texts(clan, said, body) VALUES(?,?,?)", clan, now, text);
}

/// Rows are named "1700000000_000000000012", by time and number, so that their order is that of their names.
GetClanChatResponse::DataField ClanHistory::Read(const GetClanChatResponse::RequestParam& request,
                                                 std::int64_t now) const {
  const std::string& last = request.exclusiveStartKey.registeredAt_user;
  const auto before = ReadNumber<std::int64_t>(last.substr(last.find('_') + 1));
  GetClanChatResponse::DataField page;
  Rows rows = m_database.Query(
      "SELECT id, said, body FROM clan_texts WHERE clan=? AND id<? AND said>=? ORDER BY id DESC LIMIT ?",
      request.clanId, before.value_or(std::numeric_limits<std::int64_t>::max()), now - kKept, kPage + 1);
  while (rows.Next()) {
    if (page.Data.size() == kPage) {
      page.ExclusiveStartKey = {page.Data.back().RegisteredAt_user, request.clanId};
      break;
    }
    page.Data.push_back(
        {request.clanId, rows.Text(2), Format("{0}_{1:000000000000}", rows.Int(1), rows.Int(0))});
  }
  return page;
}

}  // namespace Viza
