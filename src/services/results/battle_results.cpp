#include "services/results/battle_results.h"

#include "records/results/read_game_result.h"
#include "rules/battles/game_mode_helper.h"
#include "rules/bots/is_bot.h"
#include "rules/ranks/trophy_rule.h"
#include "rules/time_helper.h"
#include "rules/waves/dungeon_wave_info.h"
#include "services/content_files.h"
#include "services/functions/server_functions.h"
#include "services/functions/tickets.h"
#include "services/leaderboards/popular_decks.h"
#include "services/results/finished_battle.h"
#include "services/results/save_battle.h"

namespace Viza {

BattleResults::BattleResults(Database& database, const ServedTitleData& titleData, RandomSource& chance,
                             PopularDecks& decks, const ContentFiles& content, UsageLimits& budgets)
    : m_database(database),
      m_titleData(titleData),
      m_chance(chance),
      m_decks(decks),
      m_content(content),
      m_budgets(budgets) {
  m_database.MakeTables(
      "CREATE TABLE IF NOT EXISTS battles(room TEXT PRIMARY KEY, ended INTEGER NOT NULL) STRICT;"
      "CREATE INDEX IF NOT EXISTS battles_by_age ON battles(ended)");
  ReturnMirrorStakes(m_database);
}

static void CountDeck(PopularDecks& decks, const BattleSide& side, bool hasWon) {
  const auto king = ValueOf<KingTowerType>(side.king.substr(0, side.king.find('|')));
  if (!king || side.towers.empty()) return;
  std::vector<VizaType> towers;
  for (const TowerAttr& tower : side.towers) towers.push_back(tower.towerType);
  decks.Count(TrophyRule::GetTier(side.player.battle_trophy), *king, std::move(towers), hasWon);
}

void BattleResults::Begin(const std::string& room, const std::vector<std::string>& users) {
  const RoomName game = RoomName::Read(room);
  if (game.mode != GameMode::Mirror || game.isWithFriend) return;
  std::vector<Account> people;
  bool isPaid = true;
  for (const std::string& user : users) {
    if (IsBot(user)) continue;
    const auto account = FindHuman(m_database, user);
    isPaid = isPaid && account && HasOpenMirrorTicket(*account);
    if (account) people.push_back(*account);
  }
  for (Account& account : people) {
    FunctionCall call{account, m_titleData, m_chance, TimeHelper::NowTimestamp()};
    isPaid ? StakeMirrorTicket(account, room) : void(ReturnOpenMirrorTicket(call));
  }
}

bool BattleResults::HasTicket(const std::string& user, GameMode mode) {
  auto account = GameModeHelper::IsCoopLike(mode) ? FindHuman(m_database, user) : std::nullopt;
  return account && Viza::HasTicket({*account, m_titleData, m_chance, TimeHelper::NowTimestamp()}, mode);
}

void BattleResults::RefundTickets(const std::string& room, const std::vector<std::string>& users) {
  for (const std::string& user : users)
    if (auto account = FindHuman(m_database, user)) ReturnMirrorStake(*account, room);
}

/// Counts a very short duel towards the player's limit for such duels. Returns false if the limit was already
/// reached. It prevents players from arranging many quick defeats.
bool BattleResults::TryUseQuickDuel(const FinishedBattle& battle, const BattleSide& side, std::int64_t now) {
  constexpr int kQuick = 60;  // seconds
  return battle.SecondsOf(side) >= kQuick ||
         m_budgets.SpendOnRecord(m_budgets.quickDuels, {{}, side.user}, now);
}

void BattleResults::SaveResult(RoomResult& result) {
  const int now = TimeHelper::NowTimestamp();
  constexpr std::string_view kOnce = "INSERT INTO battles VALUES(?,?) ON CONFLICT DO NOTHING RETURNING 1";
  constexpr int kDay = 86'400;  // in seconds; much longer than a battle
  const bool isForFriends = result.game.isWithFriend;
  if (!isForFriends && !m_database.Query(kOnce, result.room, std::int64_t{now}).Next())
    return MakeVoid(result.values);
  m_database.ClearSome("battles", "ended", now - kDay);

  const std::string &winner = result.winner.user, &loser = result.loser.user;
  const auto waves = m_content.WavesOf(result.game.dungeon.id);
  const FinishedBattle battle(result, waves ? &*waves : nullptr,
                              {ResultSide::Winner, winner, FindHuman(m_database, winner)},
                              {ResultSide::Loser, loser, FindHuman(m_database, loser)});
  battle.Correct();

  using enum BattleOutcome;
  const GameMode mode = result.game.mode;
  for (const BattleSide* side : {&battle.Winner(), &battle.Loser()}) {
    const auto is = [&](BattleOutcome outcome) { return battle.SeenBy(*side).Outcome() == outcome; };
    if (mode == GameMode::Battle && (is(Won) || is(Lost))) CountDeck(m_decks, *side, is(Won));
    if (!side->account) continue;
    Account account = *side->account;
    FunctionCall call{account, m_titleData, m_chance, now};
    if (!HadEntry(call, result, battle.SeenInRoom(*side).hadTicket))
      battle.Mark(*side, ResultValues::IsVoid, true);
    const bool isOneTooMany =
        !GameModeHelper::IsCoopLike(mode) && !is(Void) && !TryUseQuickDuel(battle, *side, now);
    if (isOneTooMany && (isForFriends || !is(Lost))) battle.Mark(*side, ResultValues::IsVoid, true);
    if (is(Void) || is(Draw)) ReturnMirrorStake(account, result.room);
    battle.Mark(*side, ResultValues::IsUnpaid, !ConsumePrizeTicket(account, result));
    SaveBattle(call, *side, battle, !isOneTooMany);
  }
}

}  // namespace Viza
