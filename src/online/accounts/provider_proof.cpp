#include "online/accounts/provider_proof.h"

#include "engine/device/crypto.h"
#include "engine/device/encoding.h"

namespace Viza {

// Separates the parts of a proof. Keys and signatures never contain it.
static constexpr char kSeparator = '.';

/// Returns the text to sign. It contains the provider, so that a signature isn't valid for other providers.
static std::string TextToSign(std::string_view provider, std::string_view challenge) {
  return std::string(provider) + " " + std::string(challenge);
}

ProviderProof ProviderProof::Make(std::string_view provider, std::string_view challenge,
                                  std::string_view privateKey) {
  return {ToBase64(Crypto::PublicKeyOf(privateKey)), std::string(challenge),
          ToBase64(Crypto::Sign(TextToSign(provider, challenge), privateKey))};
}

std::optional<std::string> ProviderProof::GetVerifiedId(std::string_view provider) const {
  const auto key = FromBase64(publicKey), signatureBytes = FromBase64(signature);
  if (!key || !signatureBytes ||
      !Crypto::IsSignatureValid(TextToSign(provider, challenge), *signatureBytes, *key))
    return std::nullopt;
  return IdFromPublicKey(*key);
}

std::string ProviderProof::IdFromPublicKey(std::string_view publicKey) {
  return ToHex(Crypto::Sha512(publicKey)).substr(0, 16);
}

std::string ProviderProof::ToText() const {
  return publicKey + kSeparator + challenge + kSeparator + signature;
}

ProviderProof ProviderProof::FromText(std::string_view text) {
  const std::size_t first = text.find(kSeparator), last = text.rfind(kSeparator);
  if (first == last) return {};
  return {std::string(text.substr(0, first)), std::string(text.substr(first + 1, last - first - 1)),
          std::string(text.substr(last + 1))};
}

}  // namespace Viza
