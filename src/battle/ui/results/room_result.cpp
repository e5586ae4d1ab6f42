#include "battle/ui/results/room_result.h"

#include "battle/core/battle.h"
#include "online/rooms/room_client.h"
#include "records/results/read_game_result.h"
#include "rules/title_data.h"

namespace Viza {

static const RoomKey kResult{StringCache::ResultKey};

const RoomTable* RoomResult() {
  const Room* room = RoomClient::Instance().CurrentRoom();
  // Until the room answers, this is only what this client has told.
  const bool isSettled = room && !room->Properties().IsUnderWay(kResult.Name());
  const RoomValue* result = isSettled ? room->Properties().Find(kResult) : nullptr;
  return result ? result->As<RoomTable>() : nullptr;
}

GameResultInformation SeenBy(const Player& side, const RoomTable& result) {
  return ReadGameResult(result, RoomClient::Instance().CurrentRoom()->Name(), side.UserId(),
                        side.GetWinStreak());
}

GameResultRewards GetRewardsOf(const Player& side, const RoomTable& result) {
  return GetGameResultRewards(SeenBy(side, result),
                              {.winStreak = side.GetWinStreak(), .battleTrophy = side.GetTrophy()},
                              TitleData::instance().constants().general);
}

}  // namespace Viza
