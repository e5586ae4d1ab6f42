#include <algorithm>

#include "records/functions/progress.h"
#include "records/lobby_records.h"
#include "records/player_keys.h"
#include "rules/quests/quest_kinds.h"
#include "services/functions/server_functions.h"
#include "services/service_tables.h"

// What the player has been shown: the guides, the offers, and the features that opened.

namespace Viza::Functions {
namespace {

NoReply Answer(FunctionCall& call, const DoneGuidance& asked) {
  auto guidance = call.account.Read<PlayerData_Guidance>(PlayerDataKey::guidance);
  guidance.UpdateDone(asked.done);
  call.account.Write(PlayerDataKey::guidance, guidance);
  return {};
}
ANSWERS(DoneGuidance)

NoReply Answer(FunctionCall& call, const DoneOffer& asked) {
  auto guidance = call.account.Read<PlayerData_Guidance>(PlayerDataKey::guidance);
  guidance.UpdateOffered(asked.offer);
  call.account.Write(PlayerDataKey::guidance, guidance);
  return {};
}
ANSWERS(DoneOffer)

NoReply Answer(FunctionCall& call, const UpdateUnsealed& asked) {
  auto guidance = call.account.Read<PlayerData_Guidance>(PlayerDataKey::guidance);
  const auto progress = call.account.Read<PlayerGameProgress>(PlayerDataKey::gameProgress);
  const std::int64_t gamesPlayed = progress.GetProgressValue(ProgressType::GamePlayed);
  for (const SealedContentsTypes type : asked.unsealed)
    if (ServiceTables::Instance().sealedContents.IsOpen(type, gamesPlayed)) guidance.AddUnsealed(type);
  call.account.Write(PlayerDataKey::guidance, guidance);
  return {};
}
ANSWERS(UpdateUnsealed)

}  // namespace
}  // namespace Viza::Functions
