#include "battle/core/battle_result.h"

#include "battle/core/battle.h"
#include "online/rooms/room_client.h"

namespace Viza {

void WriteResult(Battle& battle, Player& winner, bool isSurrender) {
  RoomTable result{{"gameMode", std::string(NameOf(battle.gameMode))},
                   {"winner", winner.UserId()},
                   {"loser", winner.other->UserId()},
                   {"isSurrender", isSurrender},
                   {"wave", battle.GSM->gameStateInfo.waveRound},
                   {"winnerHP", int{winner.HP}},
                   {"loserHP", int{winner.other->HP}},
                   {"duration", battle.GSM->gameTotalDurationSec}};
  RoomClient::Instance().CurrentRoom()->SetProperties({{"result", std::move(result)}}, true);
}

}  // namespace Viza
