#include "battle/core/battle_result.h"

#include "battle/core/battle.h"
#include "online/rooms/room_client.h"
#include "rules/battles/battle_record.h"

namespace Viza {

static RecordedSide MakeRecordedSide(Player& side) {
  return {.user = side.UserId(),
          .roomProperties = side.PropertiesWithLocalValues(),
          .isInactive = side.photonPlayer && side.photonPlayer->IsInactive(),
          .maxDPS = side.MonsterManager.DPSCalculator.MaxDPS()};
}

void SendBattleResult(Battle& battle, Player& winner, bool isSurrender) {
  // A draw if the winner's king has fallen too. Online, the server decides this.
  const bool isDraw = battle.gameType == GameType::Simulation && !battle.IsCoopLike() && winner.HP == 0;
  const RoomTable result = MakeResult({.mode = battle.gameMode,
                                       .isSurrender = isSurrender,
                                       .isDraw = isDraw,
                                       .wave = battle.GSM->gameStateInfo.waveRound,
                                       .durationSeconds = battle.GSM->gameTotalDurationSec,
                                       .winner = MakeRecordedSide(winner),
                                       .loser = MakeRecordedSide(*winner.other)});
  RoomClient::Instance().CurrentRoom()->SetProperties({{StringCache::ResultKey, result}}, true);
  battle.ResultSent.Raise(result, winner, isSurrender);
}

}  // namespace Viza
