#include "online/platform/social_sign_in.h"

#include <array>

#include "engine/clock.h"
#include "engine/device/crypto.h"
#include "engine/string_utils.h"
#include "engine/world.h"
#include "online/accounts/account_client.h"
#include "online/accounts/provider_proof.h"
#include "online/platform/provider_keys.h"

namespace Viza {

SocialSignIn& SocialSignIn::Of(SocialProvider provider) {
  static const PerWorld<std::array<SocialSignIn, 4>> providers;
  SocialSignIn& found = providers.Get()[static_cast<std::size_t>(provider)];
  found.m_provider = provider;
  return found;
}

std::string SocialSignIn::Name() const { return ToLower(NameOf(m_provider)); }

bool SocialSignIn::IsSignedIn() const {
  return m_token && m_token->expiresAt > World::Current().GetClock().UnixSeconds();
}

void SocialSignIn::Initialize(std::function<void()> onEnd) {
  calls.Begin([this, onEnd = std::move(onEnd)](bool succeeded) {
    m_isInitialized = succeeded;
    if (onEnd) onEnd();
  });
}

void SocialSignIn::SignIn(std::function<void(AccountErrorCode)> onEnd) {
  calls.Begin([this, onEnd = std::move(onEnd)](bool succeeded) {
    if (succeeded && m_isInitialized) return CreateToken(onEnd);
    onEnd(AccountErrorCode::ProviderNotAvailable);
  });
}

std::string SocialSignIn::StoredAccountId() const {
  const auto key = FindPrivateKey(Name());
  return key ? ProviderProof::IdFromPublicKey(Crypto::PublicKeyOf(*key)) : "";
}

void SocialSignIn::CreateToken(std::function<void(AccountErrorCode)> onEnd) {
  AccountClient::Instance().Send(
      GetProviderChallenge(),
      [this, onEnd](const ProviderChallenge& challenge) {
        const auto key = EnsurePrivateKey(Name());
        if (!key) return onEnd(AccountErrorCode::ProviderNotAvailable);
        m_token = {ProviderProof::Make(Name(), challenge.Text, *key).ToText(), challenge.ExpiresAt};
        onEnd(AccountErrorCode::None);
      },
      [onEnd](const AccountError& error) { onEnd(error.Error); });
}

}  // namespace Viza
