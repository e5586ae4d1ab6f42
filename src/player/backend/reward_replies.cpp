#include "player/backend/reward_replies.h"

#include "core/scenes/lobby_commands.h"
#include "core/scenes/spotlight.h"
#include "engine/json.h"
#include "player/player_data.h"

namespace Viza {

void TakeRewards(const std::vector<AddedResult>& added) {
  for (const AddedResult& result : added) PlayerData::instance().ApplyAddedResult(result);
}
std::vector<AddedResult> TakeAddedResults(const JsonObject& reply) {
  auto added = reply.Get<std::vector<AddedResult>>("addedResults");
  TakeRewards(added);
  return added;
}

void AnnounceReward(const std::vector<AddedResult>& added) {
  PlayerData::instance().InvokePlayerDataChanged();
  PlayerData::instance().InvokeAsAddedResult(added);
}

void ShowInLobby(const AddedResult& added) {
  if (ILobbyCommand* lobby = Spotlight::lobbyCommand()) lobby->OnAddedResult(added);
}
void ShowInLobby(const std::vector<AddedResult>& added) {
  if (ILobbyCommand* lobby = Spotlight::lobbyCommand()) lobby->OnAddedResults(added);
}

}  // namespace Viza
