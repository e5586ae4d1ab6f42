#pragma once
#include <optional>
#include <string>
#include <string_view>

namespace Viza {

/// If a `PublicKeyUrl` (account_calls.h) begins with this prefix, the rest of it is the key itself.
inline constexpr std::string_view kKeyUrlPrefix = "data:,";

/// Proves a player's identity at a sign-in provider. Contains the server's challenge, signed with the
/// player's private key for this provider (provider_keys.h).
struct ProviderProof {
  std::string publicKey, challenge, signature;

  static ProviderProof Make(std::string_view provider, std::string_view challenge,
                            std::string_view privateKey);
  /// Returns the player's id at this provider, or nothing if the signature is invalid. The caller has to
  /// check the challenge.
  std::optional<std::string> GetVerifiedId(std::string_view provider) const;
  /// Calculates the player's id at a provider from the public key.
  static std::string IdFromPublicKey(std::string_view publicKey);

  /// Returns the proof as a token, which can be used to sign in for some time. Never log it.
  std::string ToText() const;
  static ProviderProof FromText(std::string_view text);
};

}  // namespace Viza
