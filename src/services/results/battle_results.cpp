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

BattleResults::BattleResults(Database& database, const ServedTitleData& titleData, RandomSource& random,
                             PopularDecks& decks, const ContentFiles& content, UsageLimits& usageLimits)
    : m_database(database),
      m_titleData(titleData),
      m_random(random),
      m_popularDecks(decks),
      m_contentFiles(content),
      m_usageLimits(usageLimits) {
  m_database.EnsureTables(
      "CREATE TABLE IF NOT EXISTS battles(room TEXT PRIMARY KEY, ended INTEGER NOT NULL) STRICT;"
      "CREATE INDEX IF NOT EXISTS battles_by_age ON battles(ended)");
  RefundInterruptedMirrorGames(m_database);
}

static void AddDeckResult(PopularDecks& decks, const BattleSide& side, bool hasWon) {
  const auto king = ValueOf<KingTowerType>(side.king.substr(0, side.king.find('|')));
  if (!king || side.towers.empty()) return;
  std::vector<VizaType> towers;
  for (const TowerAttr& tower : side.towers) towers.push_back(tower.towerType);
  decks.AddBattle(TrophyRule::GetTier(side.player.battle_trophy), *king, std::move(towers), hasWon);
}

void BattleResults::OnBattleStarted(const std::string& room, const std::vector<std::string>& users) {
  const RoomName game = RoomName::Parse(room);
  if (game.mode != GameMode::Mirror || game.isWithFriend) return;
  std::vector<Account> accounts;
  bool isPaid = true;
  for (const std::string& user : users) {
    if (IsBot(user)) continue;
    const auto account = FindHumanAccount(m_database, user);
    isPaid = isPaid && account && HasUnusedMirrorTicket(*account);
    if (account) accounts.push_back(*account);
  }
  for (Account& account : accounts) {
    FunctionCall call{account, m_titleData, m_random, TimeHelper::NowTimestamp()};
    isPaid ? UseMirrorTicket(account, room) : void(TryRefundUnusedMirrorTicket(call));
  }
}

bool BattleResults::HasTicket(const std::string& user, GameMode mode) const {
  auto account = GameModeHelper::IsCoopLike(mode) ? FindHumanAccount(m_database, user) : std::nullopt;
  return account && Viza::CanPayForGame({*account, m_titleData, m_random, TimeHelper::NowTimestamp()}, mode);
}

void BattleResults::RefundMirrorTickets(const std::string& room, const std::vector<std::string>& users) {
  for (const std::string& user : users)
    if (auto account = FindHumanAccount(m_database, user)) RefundMirrorPayment(*account, room);
}

/// Counts a very short duel towards the player's limit for such duels. Returns false if the limit was already
/// reached. It prevents players from arranging many quick defeats.
bool BattleResults::TryCountIfQuickDuel(const FinishedBattle& battle, const BattleSide& side,
                                        std::int64_t now) {
  constexpr int kQuickDuelSeconds = 60;
  return battle.GetPlayedSeconds(side) >= kQuickDuelSeconds ||
         m_usageLimits.TryUseInTransaction(m_usageLimits.quickDuels, {{}, side.user}, now);
}

void BattleResults::SaveResult(RoomResult& result) {
  const int now = TimeHelper::NowTimestamp();
  constexpr std::string_view kInsertBattle =
      "INSERT INTO battles VALUES(?,?) ON CONFLICT DO NOTHING RETURNING 1";
  constexpr int kRowLifetimeSeconds = 86'400;  // much longer than a battle
  const bool isWithFriend = result.game.isWithFriend;
  if (!isWithFriend && !m_database.Query(kInsertBattle, result.room, std::int64_t{now}).Next())
    return MarkAsVoid(result.values);
  m_database.DeleteSomeOldRows("battles", "ended", now - kRowLifetimeSeconds);

  const std::string &winner = result.winner.user, &loser = result.loser.user;
  const auto waves = m_contentFiles.FindWaves(result.game.dungeon.id);
  const FinishedBattle battle(result, waves ? &*waves : nullptr,
                              {ResultSide::Winner, winner, FindHumanAccount(m_database, winner)},
                              {ResultSide::Loser, loser, FindHumanAccount(m_database, loser)});
  battle.CorrectReportedValues();

  using enum BattleOutcome;
  const GameMode mode = result.game.mode;
  for (const BattleSide* side : {&battle.Winner(), &battle.Loser()}) {
    const auto is = [&](BattleOutcome outcome) { return battle.GetResultFor(*side).Outcome() == outcome; };
    if (mode == GameMode::Battle && (is(Won) || is(Lost))) AddDeckResult(m_popularDecks, *side, is(Won));
    if (!side->account) continue;
    Account account = *side->account;
    FunctionCall call{account, m_titleData, m_random, now};
    if (!WasAllowedToPlay(call, result, battle.GetRoomPlayer(*side).hadTicket))
      battle.SetFlag(*side, ResultValues::VoidFlag, true);
    const bool exceedsQuickDuelLimit =
        !GameModeHelper::IsCoopLike(mode) && !is(Void) && !TryCountIfQuickDuel(battle, *side, now);
    if (exceedsQuickDuelLimit && (isWithFriend || !is(Lost)))
      battle.SetFlag(*side, ResultValues::VoidFlag, true);
    if (is(Void) || is(Draw)) RefundMirrorPayment(account, result.room);
    battle.SetFlag(*side, ResultValues::NoMirrorPrizeFlag, !TryConsumeMirrorTicket(account, result));
    SaveBattle(call, *side, battle, !exceedsQuickDuelLimit);
  }
}

}  // namespace Viza
