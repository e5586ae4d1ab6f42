#include "records/player_keys.h"
#include "rules/title_data.h"
#include "services/functions/season/season_change.h"

namespace Viza {
namespace {

JsonObject EndOfSeason(FunctionCall& call, const NoParameters&) {
  const Season& season = TitleData::instance().season();
  const auto player = call.account.Read<PlayerData_Season>(PlayerDataKey::season);
  if (player.Number == season.number && IsRunning(season)) throw Refused("the season is not over");
  JsonObject reply;
  if (const auto result = CloseSeason(call)) reply.Add("result", ToJson(*result));
  return reply;
}
SERVER_FUNCTION(endOfSeason, EndOfSeason)

}  // namespace
}  // namespace Viza
