#include "records/functions/season.h"
#include "records/player_keys.h"
#include "services/functions/server_functions.h"
#include "services/leaderboards/country_of_name.h"
#include "services/leaderboards/player_row.h"
#include "services/leaderboards/season_board.h"

namespace Viza::Functions {
namespace {

constexpr int kTopRows = 100;
constexpr int kRowsPerPage = 50;
// The highest `start_key`; the database reads and skips all rows before it.
constexpr int kMaxStartPosition = 5'000;

LeaderboardPlayer MakeLeaderboardRow(const FunctionCall& call, const SeasonBoardRow& standing) {
  LeaderboardPlayer row{
      .position = standing.position, .point = standing.trophies, .playfab_id = standing.playFabId};
  if (!standing.rivalName.empty()) {
    row.name = standing.rivalName;
    row.country = ChooseCountry(standing.rivalName);
    row.purchased = row.is_player = "false";
    return row;
  }
  GroupLeaderboardRow player =
      GetPlayerRow(Account(call.account.GetDatabase(), standing.playerId), call.account);
  row.name = std::move(player.name);
  row.country = std::move(player.country);
  row.purchased = std::move(player.purchased);
  row.is_player = std::move(player.is_player);
  row.clanName = std::move(player.clan_name);
  return row;
}

SeasonBoard GetSeasonBoard(const FunctionCall& call, int season, bool isBeginner) {
  return {call.account.GetDatabase(), season, isBeginner,
          call.account.Read<std::vector<PlayerData_History>>(PlayerDataKey::history)};
}

LeaderboardRows Handle(FunctionCall& call, const GetLeaderboard& request) {
  const SeasonBoard board = GetSeasonBoard(call, request.id, false);
  LeaderboardRows rows;
  for (const SeasonBoardRow& row : board.GetBest(0, kTopRows))
    rows.data.push_back(MakeLeaderboardRow(call, row));
  const auto own = board.Find(call.account.PlayerId());
  if (own && own->position >= kTopRows) rows.data.push_back(MakeLeaderboardRow(call, *own));
  return rows;
}
REGISTER_SERVER_FUNCTION(GetLeaderboard)

LeaderboardRows Handle(FunctionCall& call, const GetLeaderboardLength& request) {
  if (request.start_key < 0 || request.start_key > kMaxStartPosition) throw Refused("no such page");
  const SeasonBoard board = GetSeasonBoard(call, request.id, request.isbeginner);
  const auto standings = board.GetBest(request.start_key, kRowsPerPage + 1);
  const auto shown = std::min<std::size_t>(standings.size(), kRowsPerPage);
  const bool hasMore = standings.size() > shown && request.start_key + kRowsPerPage <= kMaxStartPosition;
  LeaderboardRows rows{.pagenation = hasMore ? request.start_key + kRowsPerPage : 0};
  for (std::size_t i = 0; i < shown; ++i) rows.data.push_back(MakeLeaderboardRow(call, standings[i]));
  const auto own = board.Find(call.account.PlayerId());
  if (request.start_key == 0 && own && own->position >= kRowsPerPage)
    rows.data.push_back(MakeLeaderboardRow(call, *own));
  return rows;
}
REGISTER_SERVER_FUNCTION(GetLeaderboardLength)

}  // namespace
}  // namespace Viza::Functions
