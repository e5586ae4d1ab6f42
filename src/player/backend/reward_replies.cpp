#include "player/backend/reward_replies.h"

#include "core/scenes/lobby_commands.h"
#include "core/scenes/spotlight.h"
#include "player/player_data.h"

namespace Viza {

void TakeRewards(const std::vector<AddedResult>& added) {
  for (const AddedResult& result : added) PlayerData::instance().ApplyAddedResult(result);
}

void AnnounceReward(const std::vector<AddedResult>& added) {
  PlayerData::instance().InvokePlayerDataChanged();
  PlayerData::instance().InvokeAsAddedResult(added);
}

void TellLobby(const AddedResult& added) {
  if (ILobbyCommand* lobby = Spotlight::lobbyCommand()) lobby->OnAddedResult(added);
}
void TellLobby(const std::vector<AddedResult>& added) {
  if (ILobbyCommand* lobby = Spotlight::lobbyCommand()) lobby->OnAddedResults(added);
}

}  // namespace Viza
