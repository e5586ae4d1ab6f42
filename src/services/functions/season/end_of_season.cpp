#include "records/functions/season.h"
#include "records/player_keys.h"
#include "rules/title_data.h"
#include "services/functions/season/season_change.h"

namespace Viza::Functions {
namespace {

EndOfSeason::Reply Handle(FunctionCall& call, const EndOfSeason&) {
  const Season& season = TitleData::instance().season();
  const auto player = call.account.Read<PlayerData_Season>(PlayerDataKey::season);
  if (player.Number == season.number && IsRunning(season)) throw Refused("the season is not over");
  return {MailSeasonRewards(call)};
}
REGISTER_SERVER_FUNCTION(EndOfSeason)

}  // namespace
}  // namespace Viza::Functions
