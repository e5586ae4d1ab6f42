#include "services/accounts/unused_accounts.h"

#include <vector>

#include "records/player_keys.h"
#include "records/player_records.h"
#include "rules/quests/quest_kinds.h"
#include "services/clans/clans.h"
#include "services/functions/account/login_record.h"

namespace Viza {

static constexpr std::int64_t kUnusedAccountLifetimeSeconds = 30 * 24 * 3'600;
static constexpr int kMaxChecksPerCall = 5;

void UnusedAccounts::EnsureTables(Database& database) {
  database.EnsureTables(
      "CREATE TABLE IF NOT EXISTS newcomers(player INTEGER PRIMARY KEY REFERENCES players ON DELETE CASCADE, "
      "due INTEGER NOT NULL) STRICT;"
      "CREATE INDEX IF NOT EXISTS newcomers_by_age ON newcomers(due)");
}

void UnusedAccounts::Add(std::int64_t player, std::int64_t now) {
  std::vector<std::int64_t> due;
  for (Rows rows = m_database.Query("SELECT player FROM newcomers WHERE due<=? ORDER BY due LIMIT ?", now,
                                    kMaxChecksPerCall);
       rows.Next();)
    due.push_back(rows.Int(0));
  for (const std::int64_t dueAccount : due) DeleteIfUnused(dueAccount, now);
  m_database.Run("INSERT INTO newcomers VALUES(?,?)", player, now + kUnusedAccountLifetimeSeconds);
}

static bool HasPlayed(const Account& account) {
  const auto player = account.Read<PlayerData_Player>(PlayerDataKey::player);
  const auto progress = account.Read<PlayerGameProgress>(PlayerDataKey::gameProgress);
  const auto has = [&](ProgressType type) { return progress.GetProgressValue(type) > 0; };
  return player.win + player.lose > 0 || has(ProgressType::GamePlayed) || has(ProgressType::ConsumeCoin) ||
         has(ProgressType::ConsumeDiamond) || has(ProgressType::ConsumeRuby);
}

void UnusedAccounts::DeleteIfUnused(std::int64_t player, std::int64_t now) {
  Account account(m_database, player);
  const std::int64_t lastSeen = account.Read<LoginRecord>(kLoginRecordKey).LastSeen();
  // deleting a member could leave the clan without a leader
  const bool isInClan = Clans(m_database).FindMembership(player).has_value();
  if (HasPlayed(account) || isInClan) {
    m_database.Run("DELETE FROM newcomers WHERE player=?", player);
  } else if (lastSeen + kUnusedAccountLifetimeSeconds > now) {
    m_database.Run("UPDATE newcomers SET due=? WHERE player=?", lastSeen + kUnusedAccountLifetimeSeconds,
                   player);
  } else {
    account.Delete();
  }
}

}  // namespace Viza
