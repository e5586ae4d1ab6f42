#pragma once
#include <cstdint>
#include <string>

namespace Viza {

/// Data of a Game Center player, for signing in and for linking an account.
struct GameCenterInfo {
  std::string publicKeyUrl;
  std::uint64_t timestamp = 0;  // milliseconds since 1970
  std::string signature, salt, playerID, alias, bundleID;

  /// Creates the data from the text of a ProviderProof.
  static GameCenterInfo Of(const std::string& token);
};

}  // namespace Viza
