#include "player/session/rejoin_info.h"

#include "core/scenes/bridge.h"
#include "engine/device/preferences.h"
#include "engine/format.h"
#include "online/rooms/room_client.h"
#include "records/player_history.h"
#include "rules/battles/game_mode_helper.h"
#include "texts/battle.h"
#include "texts/session.h"

namespace Viza {

void RejoinInfo::Write() {
  const RoomClient& client = RoomClient::Instance();
  Room = client.CurrentRoom()->Name();
  Region = client.Region();
  Preferences::Save();
}

bool RejoinInfo::HasGivenUpCurrentBattle() {
  return std::string(GivenUpRoom) == RoomClient::Instance().CurrentRoom()->Name();
}

void RejoinInfo::AnnounceMissedResult(const PlayerData_History& game) {
  const BattleOutcome outcome = game.Outcome();
  if (outcome == BattleOutcome::Void)
    lobbyBridge->Set(MissedBattleMessageKey, std::string(Texts::battleVoidText()));
  else if (outcome == BattleOutcome::Draw)
    lobbyBridge->Set(MissedBattleMessageKey, std::string(Texts::drawReasonText()));
  else if (outcome == BattleOutcome::Lost && !GameModeHelper::IsCoopLike(game.gameMode))
    lobbyBridge->Set(MissedBattleMessageKey, Format(Texts::battleLeftText(), game.trophyDiff));
}

}  // namespace Viza
