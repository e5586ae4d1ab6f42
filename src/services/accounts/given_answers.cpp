#include "services/accounts/given_answers.h"

#include "engine/device/crypto.h"
#include "engine/device/encoding.h"
#include "engine/json.h"
#include "services/accounts/account_service.h"
#include "services/service_request.h"

namespace Viza {

GivenAnswers::GivenAnswers(Database& database, Budgets& budgets) : m_database(database), m_budgets(budgets) {
  m_database.MakeTables(R"(
CREATE TABLE IF NOT EXISTS given_answers(
  player INTEGER NOT NULL, call TEXT NOT NULL, time INTEGER NOT NULL, answer TEXT NOT NULL,
  PRIMARY KEY(player, call)) STRICT;
CREATE INDEX IF NOT EXISTS oldest_answers ON given_answers(time);
)");
}

/// How many rows have been changed since the database was opened.
std::int64_t GivenAnswers::Changes() const {
  Rows count = m_database.Query("SELECT total_changes()");
  count.Next();
  return count.Int(0);
}

JsonValue GivenAnswers::Once(const Caller& caller, const ServiceRequest& request,
                             const std::function<JsonValue()>& answer) {
  const std::string number = QueryValue(request.query, "call");
  if (caller.player == 0 || number.empty()) return answer();
  // Whatever comes under a number that was used for something else is another call.
  const std::string call = ToHex(Crypto::Sha512(number + ' ' + request.path + ' ' + request.body).substr(0, 16));
  {
    Rows given = m_database.Query("SELECT answer FROM given_answers WHERE player=? AND call=?", caller.player, call);
    if (given.Next()) return ParseJson(given.Text(0)).value;
  }
  const std::int64_t changes = Changes();
  JsonValue value = answer();
  if (Changes() == changes) return value;
  m_database.Run("DELETE FROM given_answers WHERE time<?", caller.now - kAnswersKept);
  const std::string text = WriteJsonText(value);
  const auto size = 1 + static_cast<std::int64_t>(text.size()) / 1'024;
  if (m_budgets.keptAnswers.Spend({caller.address, std::to_string(caller.player)}, caller.now, size))
    m_database.Run("INSERT INTO given_answers VALUES(?,?,?,?)", caller.player, call, caller.now, text);
  return value;
}

}  // namespace Viza
