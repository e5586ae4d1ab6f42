#pragma once
#include <optional>
#include <string>
#include <string_view>

namespace Viza {

/// Before a public key that is given as an address.
inline constexpr std::string_view kKeyAddress = "data:,";

/// What proves who somebody is at a provider of sign-ins: the services' challenge, signed with the private
/// key that he has there.
struct ProviderProof {
  std::string publicKey, challenge, signature;

  static ProviderProof Make(std::string_view provider, std::string_view challenge,
                            std::string_view privateKey);
  /// The player's id at this provider, if the signature is right. Whose challenge it was is up to the caller.
  std::optional<std::string> IdAt(std::string_view provider) const;
  /// The id of whoever has this key.
  static std::string IdOf(std::string_view publicKey);

  /// As one token, which opens the account for some time and never goes into a log.
  std::string ToText() const;
  static ProviderProof FromText(std::string_view text);
};

}  // namespace Viza
