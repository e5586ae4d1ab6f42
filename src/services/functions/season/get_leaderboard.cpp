#include "records/functions/season.h"
#include "records/player_keys.h"
#include "services/functions/server_functions.h"
#include "services/leaderboards/player_row.h"
#include "services/leaderboards/rivals.h"
#include "services/leaderboards/season_board.h"

namespace Viza::Functions {
namespace {

constexpr int kBest = 100;
constexpr int kPage = 50;
constexpr int kFarthest = 5'000;  // the highest `start_key`; the database reads and skips all rows before it

LeaderboardPlayer RowOf(const FunctionCall& call, const SeasonPlace& standing) {
  LeaderboardPlayer row{
      .position = standing.position, .point = standing.trophies, .playfab_id = standing.playFabId};
  if (!standing.rival.empty()) {
    row.name = standing.rival;
    row.country = CountryOf(standing.rival);
    row.purchased = row.is_player = "false";
    return row;
  }
  GroupLeaderboardRow player = PlayerRow(Account(call.account.Storage(), standing.player), call.account);
  row.name = std::move(player.name);
  row.country = std::move(player.country);
  row.purchased = std::move(player.purchased);
  row.is_player = std::move(player.is_player);
  row.clanName = std::move(player.clan_name);
  return row;
}

SeasonBoard BoardFor(const FunctionCall& call, int season, bool isBeginner) {
  return {call.account.Storage(), season, isBeginner,
          call.account.Read<std::vector<PlayerData_History>>(PlayerDataKey::history)};
}

LeaderboardRows Handle(FunctionCall& call, const GetLeaderboard& asked) {
  const SeasonBoard board = BoardFor(call, asked.id, false);
  LeaderboardRows rows;
  for (const SeasonPlace& place : board.Best(0, kBest)) rows.data.push_back(RowOf(call, place));
  const auto own = board.Find(call.account.Player());
  if (own && own->position >= kBest) rows.data.push_back(RowOf(call, *own));
  return rows;
}
REGISTER_SERVER_FUNCTION(GetLeaderboard)

LeaderboardRows Handle(FunctionCall& call, const GetLeaderboardLength& asked) {
  if (asked.start_key < 0 || asked.start_key > kFarthest) throw Refused("no such page");
  const SeasonBoard board = BoardFor(call, asked.id, asked.isbeginner);
  const auto standings = board.Best(asked.start_key, kPage + 1);
  const auto shown = std::min<std::size_t>(standings.size(), kPage);
  const bool hasMore = standings.size() > shown && asked.start_key + kPage <= kFarthest;
  LeaderboardRows rows{.pagenation = hasMore ? asked.start_key + kPage : 0};
  for (std::size_t i = 0; i < shown; ++i) rows.data.push_back(RowOf(call, standings[i]));
  const auto own = board.Find(call.account.Player());
  if (asked.start_key == 0 && own && own->position >= kPage) rows.data.push_back(RowOf(call, *own));
  return rows;
}
REGISTER_SERVER_FUNCTION(GetLeaderboardLength)

}  // namespace
}  // namespace Viza::Functions
