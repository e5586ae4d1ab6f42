#pragma once
#include <cstdint>
#include <string>

namespace Viza {

/// What Game Center tells of its player, as it is sent to sign in with him.
struct GameCenterInfo {
  std::string publicKeyUrl;
  std::uint64_t timestamp = 0;  // milliseconds since 1970
  std::string signature, salt, playerID, alias, bundleID;

  /// The parts of a proof (provider_proof.h).
  static GameCenterInfo Of(const std::string& token);
};

}  // namespace Viza
