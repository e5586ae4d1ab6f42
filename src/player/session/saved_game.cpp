#include "player/session/saved_game.h"

#include "core/scenes/bridge.h"
#include "engine/device/preferences.h"
#include "online/rooms/room_client.h"
#include "player/player_data.h"
#include "rules/battles/game_mode_helper.h"

namespace Viza {

void SavedGame::Write() {
  const RoomClient& client = RoomClient::Instance();
  Room = client.CurrentRoom()->Name();
  Region = client.Region();
  GamesBefore = PlayerData::instance().GamePlayed();
  WasClosed = 0;
  Preferences::Save();
}

void SavedGame::TellLoss(const PlayerData_History& game) {
  if (game.Outcome() == BattleOutcome::Lost && !GameModeHelper::IsCoopLike(game.gameMode))
    lobbyBridge->Set(BattleLeftKey, game.trophyDiff);
}

}  // namespace Viza
