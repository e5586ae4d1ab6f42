#include <algorithm>

#include "records/functions/progress.h"
#include "records/lobby_records.h"
#include "records/player_keys.h"
#include "services/functions/server_functions.h"
#include "services/functions/unlocked_contents.h"

// Saves what the player has been shown: guides, offers, and features that have opened.

namespace Viza::Functions {
namespace {

EmptyReply Handle(FunctionCall& call, const DoneGuidance& request) {
  auto guidance = call.account.Read<PlayerData_Guidance>(PlayerDataKey::guidance);
  guidance.UpdateDone(request.done);
  call.account.Write(PlayerDataKey::guidance, guidance);
  return {};
}
REGISTER_SERVER_FUNCTION(DoneGuidance)

EmptyReply Handle(FunctionCall& call, const DoneOffer& request) {
  auto guidance = call.account.Read<PlayerData_Guidance>(PlayerDataKey::guidance);
  guidance.AddOffered(request.offer);
  call.account.Write(PlayerDataKey::guidance, guidance);
  return {};
}
REGISTER_SERVER_FUNCTION(DoneOffer)

EmptyReply Handle(FunctionCall& call, const UpdateUnsealed& request) {
  auto guidance = call.account.Read<PlayerData_Guidance>(PlayerDataKey::guidance);
  for (const SealedContentsTypes type : request.unsealed)
    if (HasUnlocked(call.account, type)) guidance.AddUnsealed(type);
  call.account.Write(PlayerDataKey::guidance, guidance);
  return {};
}
REGISTER_SERVER_FUNCTION(UpdateUnsealed)

}  // namespace
}  // namespace Viza::Functions
