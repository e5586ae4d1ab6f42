#include <algorithm>

#include "records/lobby_records.h"
#include "records/player_keys.h"
#include "services/functions/server_functions.h"
#include "services/service_tables.h"

// What the player has been shown: the guides, and the features that opened.

namespace Viza {
namespace {

struct DoneParameters {
  GuidanceTrigger done{};
};
BOOST_DESCRIBE_STRUCT(DoneParameters, (), (done))

JsonObject DoneGuidance(FunctionCall& call, const DoneParameters& parameters) {
  auto guidance = call.account.Read<PlayerData_Guidance>(PlayerDataKey::guidance);
  guidance.UpdateDone(parameters.done);
  call.account.Write(PlayerDataKey::guidance, guidance);
  return {};
}
SERVER_FUNCTION(doneGuidance, DoneGuidance)

bool IsOpen(SealedContentsTypes type, std::int64_t gamesPlayed) {
  return std::ranges::any_of(ServiceTables::Instance().sealedContents.data, [&](const SealedContents& row) {
    return row.Type == type && row.GamePlayedToUnseal <= gamesPlayed;
  });
}

struct UnsealedParameters {
  std::vector<SealedContentsTypes> unsealed;
};
BOOST_DESCRIBE_STRUCT(UnsealedParameters, (), (unsealed))

JsonObject UpdateUnsealed(FunctionCall& call, const UnsealedParameters& parameters) {
  auto guidance = call.account.Read<PlayerData_Guidance>(PlayerDataKey::guidance);
  const auto progress = call.account.Read<PlayerGameProgress>(PlayerDataKey::gameProgress);
  const std::int64_t gamesPlayed = progress.GetProgressValue(ProgressType::GamePlayed);
  for (const SealedContentsTypes type : parameters.unsealed)
    if (IsOpen(type, gamesPlayed)) guidance.AddUnsealed(type);
  call.account.Write(PlayerDataKey::guidance, guidance);
  return {};
}
SERVER_FUNCTION(updateUnsealed, UpdateUnsealed)

}  // namespace
}  // namespace Viza
