#include "services/results/battle_results.h"

#include <algorithm>
#include <array>

#include "engine/log.h"
#include "rules/time_helper.h"
#include "services/functions/server_functions.h"
#include "services/results/count_battle.h"
#include "services/results/finished_battle.h"

namespace Viza {

BattleResults::BattleResults(Database& database, const ServedTitleData& titleData, Chance& chance)
    : m_database(database), m_titleData(titleData), m_chance(chance) {
  m_database.RunScript(
      "CREATE TABLE IF NOT EXISTS battles(room TEXT PRIMARY KEY, ended INTEGER NOT NULL) STRICT");
}

void BattleResults::Count(const RoomResult& result) {
  const auto winner = result.values.Get<std::string>("winner"),
             loser = result.values.Get<std::string>("loser");
  if (!std::ranges::is_permutation(result.players, std::array{winner, loser}, {}, &RoomPlayer::user)) {
    LogWarning("The result of " + result.room + " does not name its two players");
    return;
  }
  const FinishedBattle battle(result, {"winner", winner, FindHuman(m_database, winner)},
                              {"loser", loser, FindHuman(m_database, loser)});
  if (!battle.AgreesWithRoom()) {  // the true result can still come
    LogWarning("The result of " + result.room + " is not what the room saw");
    return;
  }
  const int now = TimeHelper::NowTimestamp();
  constexpr std::string_view kOnce = "INSERT INTO battles VALUES(?,?) ON CONFLICT DO NOTHING RETURNING 1";
  if (!m_database.Query(kOnce, result.room, std::int64_t{now}).Next()) return;

  for (const BattleSide* side : {&battle.Winner(), &battle.Loser()}) {
    if (!side->account) continue;
    Account account = *side->account;
    FunctionCall call{account, m_titleData, m_chance, now};
    const bool isVoid = battle.IsVoid() || !HadEntry(call, result);
    (isVoid ? RememberVoidBattle : CountBattle)(call, *side, battle);
  }
}

}  // namespace Viza
