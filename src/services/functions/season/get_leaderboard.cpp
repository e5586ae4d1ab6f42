#include <limits>

#include "records/leaderboard_records.h"
#include "rules/constants/lobby.h"
#include "services/functions/server_functions.h"
#include "services/leaderboards/player_row.h"
#include "services/season_standings.h"

namespace Viza {
namespace {

constexpr int kEverybody = std::numeric_limits<int>::max();
constexpr int kBest = 100;
constexpr int kPage = 50;

LeaderboardPlayer RowOf(const FunctionCall& call, const SeasonStanding& standing) {
  LeaderboardPlayer row{
      .position = standing.position, .point = standing.trophies, .playfab_id = standing.playFabId};
  const auto account = call.account.FindOther(standing.playFabId);
  if (!account) return row;
  GroupLeaderboardRow player = PlayerRow(*account, call.account);
  row.name = std::move(player.name);
  row.country = std::move(player.country);
  row.purchased = std::move(player.purchased);
  row.is_player = std::move(player.is_player);
  return row;
}

struct Parameters {
  int id = 0;  // of the season
};
BOOST_DESCRIBE_STRUCT(Parameters, (), (id))

/// The best players of a season, and the caller behind them.
JsonObject GetLeaderboard(FunctionCall& call, const Parameters& parameters) {
  const SeasonStandings standings(call.account.Storage());
  std::vector<LeaderboardPlayer> rows;
  for (const SeasonStanding& standing : standings.Best(parameters.id, kEverybody, 0, kBest))
    rows.push_back(RowOf(call, standing));
  const auto own = standings.Find(parameters.id, kEverybody, call.account.Player());
  if (own && own->position >= kBest) rows.push_back(RowOf(call, *own));
  JsonObject reply;
  reply.Add("data", ToJson(rows));
  return reply;
}
SERVER_FUNCTION(getLeaderboard, GetLeaderboard)

struct PageParameters {
  int id = 0;
  bool isbeginner = false;
  int start_key = 0;  // the position at which the page begins
};
BOOST_DESCRIBE_STRUCT(PageParameters, (), (id, isbeginner, start_key))

JsonObject GetLeaderboardLength(FunctionCall& call, const PageParameters& parameters) {
  if (parameters.start_key < 0) throw Refused("no such page");
  const int below = parameters.isbeginner ? Constants::MAX_BEGINNER_BATTLE_TROPHY : kEverybody;
  const auto standings =
      SeasonStandings(call.account.Storage()).Best(parameters.id, below, parameters.start_key, kPage + 1);
  const auto shown = std::min<std::size_t>(standings.size(), kPage);
  std::vector<LeaderboardPlayer> rows;
  for (std::size_t i = 0; i < shown; ++i) rows.push_back(RowOf(call, standings[i]));
  JsonObject reply;
  reply.Add("data", ToJson(rows));
  reply.Add("pagenation", std::int64_t{standings.size() > shown ? parameters.start_key + kPage : 0});
  return reply;
}
SERVER_FUNCTION(getLeaderboardLength, GetLeaderboardLength)

}  // namespace
}  // namespace Viza
