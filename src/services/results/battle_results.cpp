#include "services/results/battle_results.h"

#include <algorithm>
#include <array>

#include "engine/log.h"
#include "playerdata/player_keys.h"
#include "rules/constants.h"
#include "services/results/count_battle.h"
#include "services/results/finished_battle.h"

namespace Viza {

static bool IsBot(const std::string& user) { return std::ranges::count(Constants::botUserIds, user) > 0; }

BattleResults::BattleResults(Database& database, AccountService& accounts)
    : m_database(database), m_accounts(accounts) {
  m_database.RunScript(
      "CREATE TABLE IF NOT EXISTS battles(room TEXT PRIMARY KEY, ended INTEGER NOT NULL) STRICT");
}

std::optional<Account> BattleResults::AccountOf(const std::string& user) const {
  const std::int64_t player = IsBot(user) ? 0 : m_accounts.PlayerOf(user);
  Account account(m_database, player);
  if (player == 0 || !account.ReadText(PlayerDataKey::player)) return std::nullopt;
  return account;
}

void BattleResults::Count(const RoomResult& result, std::int64_t now) {
  const auto winner = result.values.Get<std::string>("winner"),
             loser = result.values.Get<std::string>("loser");
  if (!std::ranges::is_permutation(result.users, std::array{winner, loser})) {
    LogWarning("The result of " + result.room + " does not name its two players");
    return;
  }
  const bool isFirst =
      m_database.Query("INSERT INTO battles VALUES(?,?) ON CONFLICT DO NOTHING RETURNING 1", result.room, now)
          .Next();
  if (!isFirst) return;
  const FinishedBattle battle(result, {"winner", winner, AccountOf(winner)},
                              {"loser", loser, AccountOf(loser)}, static_cast<int>(now));
  const auto count = battle.IsVoid() ? RememberVoidBattle : CountBattle;
  for (const BattleSide* side : {&battle.Winner(), &battle.Loser()})
    if (side->account) count(*side, battle);
}

}  // namespace Viza
