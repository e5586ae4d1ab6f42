#include "battle/ui/results/room_result.h"

#include "battle/core/battle.h"
#include "records/results/read_game_result.h"
#include "rules/title_data.h"

namespace Viza {

GameResultInformation GetResultFor(const Player& side) {
  return ReadGameResult(*side.battle.Result(), side.battle.GameId(), side.UserId(), side.GetWinStreak());
}

GameResultRewards GetRewardsOf(const Player& side) {
  return GetGameResultRewards(GetResultFor(side),
                              {.winStreak = side.GetWinStreak(), .battleTrophy = side.GetTrophy()},
                              TitleData::instance().constants().general);
}

}  // namespace Viza
