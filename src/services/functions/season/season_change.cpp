#include "services/functions/season/season_change.h"

#include <limits>

#include "records/player_keys.h"
#include "records/player_records.h"
#include "rules/constants/lobby.h"
#include "rules/title_data.h"
#include "services/functions/mail/mails.h"
#include "services/leaderboards/season_board.h"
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

static std::optional<PlayerSeasonResult> ResultOf(const FunctionCall& call, int number) {
  constexpr int kAll = std::numeric_limits<int>::max();
  const auto placeAmong = [&](int below) {
    return SeasonBoard(call.account.Storage(), number, below).Find(call.account.Player());
  };
  const auto amongBeginners = placeAmong(Constants::MAX_BEGINNER_BATTLE_TROPHY);
  const auto standing = amongBeginners ? amongBeginners : placeAmong(kAll);
  if (!standing) return std::nullopt;
  const TitleData& titleData = TitleData::instance();
  const int rank = standing->position + 1;
  return PlayerSeasonResult{
      .Number = number,
      .DisplayNumber = titleData.season().displayNumber - (titleData.season().number - number),
      .Point = standing->trophies,
      .Position = rank,
      .Prize = titleData.leaderboard().GetSeasonReward(rank, amongBeginners.has_value()),
      .BestSeasonTrophy = call.account.Read<PlayerData_Player>(PlayerDataKey::player).best_season_trophy};
}

std::optional<PlayerSeasonResult> CloseSeason(FunctionCall& call) {
  auto player = call.account.Read<PlayerData_Season>(PlayerDataKey::season);
  if (player.CheckedResult) return std::nullopt;
  player.CheckedResult = true;
  call.account.Write(PlayerDataKey::season, player);
  const auto result = ResultOf(call, player.Number);
  if (result && !result->Prize.empty())
    SendMail(call, MailName::season, result->Prize,
             {std::to_string(result->DisplayNumber), std::to_string(result->Position)});
  return result;
}

}  // namespace Viza
