#include "services/functions/season/season_change.h"

#include <limits>

#include "records/player_keys.h"
#include "records/player_records.h"
#include "rules/constants/lobby.h"
#include "rules/title_data.h"
#include "services/functions/mail/mails.h"
#include "services/season_standings.h"
#include "services/service_tables.h"

namespace Viza {

bool IsRunning(const Season& season) {
  return TimeHelper::OngoingUtcNow(season.StartDate(), season.EndDate());
}

PlayerData_Season EnterSeason() {
  return {.Number = TitleData::instance().season().number,
          .PassQuori = ServiceTables::Instance().isSeasonPassFree};
}

void EnterStanding(const FunctionCall& call) {
  const Season& season = TitleData::instance().season();
  const auto player = call.account.Read<PlayerData_Season>(PlayerDataKey::season);
  if (!IsRunning(season) || player.Number != season.number) return;
  const int trophies = call.account.Read<PlayerData_Player>(PlayerDataKey::player).battle_trophy;
  SeasonStandings(call.account.Storage()).Enter(season.number, call.account.Player(), trophies);
}

/// Prizes are made for a full board. On a shorter one each place stands for several, so that nobody gets the
/// first prize for playing alone.
static int PlaceOnFullBoard(int rank, int players) {
  constexpr int kFullBoard = 100;
  return players >= kFullBoard ? rank : (rank * kFullBoard + players - 1) / players;
}

static std::optional<PlayerSeasonResult> ResultOf(const FunctionCall& call, int number) {
  constexpr int kAll = std::numeric_limits<int>::max();
  const SeasonStandings standings(call.account.Storage());
  const std::int64_t player = call.account.Player();
  const auto amongBeginners = standings.Find(number, Constants::MAX_BEGINNER_BATTLE_TROPHY, player);
  const auto standing = amongBeginners ? amongBeginners : standings.Find(number, kAll, player);
  if (!standing) return std::nullopt;
  const TitleData& titleData = TitleData::instance();
  const int rank = standing->position + 1;
  const int players = standings.Count(number, amongBeginners ? Constants::MAX_BEGINNER_BATTLE_TROPHY : kAll);
  return PlayerSeasonResult{
      .Number = number,
      .DisplayNumber = titleData.season().displayNumber - (titleData.season().number - number),
      .Point = standing->trophies,
      .Position = rank,
      .Prize = titleData.leaderboard().GetSeasonReward(PlaceOnFullBoard(rank, players),
                                                       amongBeginners.has_value()),
      .BestSeasonTrophy = call.account.Read<PlayerData_Player>(PlayerDataKey::player).best_season_trophy};
}

std::optional<PlayerSeasonResult> CloseSeason(FunctionCall& call) {
  auto player = call.account.Read<PlayerData_Season>(PlayerDataKey::season);
  if (player.CheckedResult) return std::nullopt;
  player.CheckedResult = true;
  call.account.Write(PlayerDataKey::season, player);
  const auto result = ResultOf(call, player.Number);
  if (result && !result->Prize.empty())
    SendMail(call, "season", result->Prize,
             {std::to_string(result->DisplayNumber), std::to_string(result->Position)});
  return result;
}

}  // namespace Viza
