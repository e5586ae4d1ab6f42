#include "services/accounts/reply_cache.h"

#include "engine/device/crypto.h"
#include "engine/device/encoding.h"
#include "engine/json.h"
#include "services/accounts/account_service.h"
#include "services/service_request.h"

namespace Viza {

/// The maximum number of replies kept for each player. This is enough, because a client repeats a lost call
/// before it makes many others. A player who makes too many calls only loses their own replies.
static constexpr int kMaxRepliesPerPlayer = 100;

ReplyCache::ReplyCache(Database& database) : m_database(database) {
  m_database.EnsureTables(R"(
CREATE TABLE IF NOT EXISTS given_answers(
  player INTEGER NOT NULL, call TEXT NOT NULL, time INTEGER NOT NULL, answer TEXT NOT NULL,
  PRIMARY KEY(player, call)) STRICT;
CREATE INDEX IF NOT EXISTS oldest_answers ON given_answers(time);
CREATE INDEX IF NOT EXISTS answers_of_player ON given_answers(player);
)");
}

JsonValue ReplyCache::HandleOnce(const Caller& caller, const ServiceRequest& request,
                                 const std::function<JsonValue()>& handle) {
  const std::string number = QueryValue(request.query, "call");
  if (caller.playerId == 0 || number.empty()) return handle();
  // If a number is used again with different contents, it is a different call.
  const std::string call =
      ToHex(Crypto::Sha512(number + ' ' + request.path + ' ' + request.body).substr(0, 16));
  {
    Rows cached =
        m_database.Query("SELECT answer FROM given_answers WHERE player=? AND call=?", caller.playerId, call);
    if (cached.Next()) return ParseJson(cached.Text(0)).value;
  }
  const std::int64_t changes = m_database.CountChangedRows();
  JsonValue value = handle();
  if (m_database.CountChangedRows() == changes) return value;
  m_database.DeleteSomeOldRows("given_answers", "time", caller.now - kReplyCacheSeconds);
  m_database.Run(
      "DELETE FROM given_answers WHERE rowid="
      "(SELECT rowid FROM given_answers WHERE player=? ORDER BY rowid DESC LIMIT 1 OFFSET ?)",
      caller.playerId, kMaxRepliesPerPlayer - 1);
  m_database.Run("INSERT INTO given_answers VALUES(?,?,?,?)", caller.playerId, call, caller.now,
                 WriteJsonText(value));
  return value;
}

}  // namespace Viza
