/*
 * Splits the text of a ProviderProof into the fields of a Game Center sign-in.
 */
#include "player/session/game_center_info.h"

#include "engine/device/application.h"
#include "online/accounts/provider_proof.h"
#include "rules/time_helper.h"

namespace Viza {

GameCenterInfo GameCenterInfo::Of(const std::string& token) {
  const ProviderProof proof = ProviderProof::FromText(token);
  // The current time is multiplied in 64 bits, because milliseconds don't fit into 32:
  // 1'700'000'000 seconds become 1'700'000'000'000. An id that can't be verified gives an empty
  // playerID.
  return {.publicKeyUrl = std::string(kKeyUrlPrefix) + proof.publicKey,
          .timestamp = std::uint64_t{1'000} * static_cast<std::uint64_t>(TimeHelper::NowTimestamp()),
          .signature = proof.signature,
          .salt = proof.challenge,
          .playerID = proof.GetVerifiedId("gamecenter").value_or(""),
          .bundleID = Application::current->identifier};
}

}  // namespace Viza
