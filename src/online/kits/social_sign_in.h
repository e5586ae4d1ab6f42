#pragma once
#include <cstdint>
#include <functional>
#include <optional>
#include <string>

#include "engine/describe.h"
#include "online/accounts/account_error.h"
#include "online/kits/kit_calls.h"

namespace Viza {

DEFINE_ENUM(SocialProvider, Facebook, Google, GameCenter, Apple)

/// Proves to our services who the player is at a provider. It never goes into a log.
struct SocialToken {
  std::string text;
  std::int32_t expiresAt = 0;  // Unix seconds
};

/// Signing in with an account that the player has elsewhere. A key on this machine stands in for it: with it
/// the player signs what the services give him (provider_keys.h).
class SocialSignIn {
 public:
  static SocialSignIn& Of(SocialProvider provider);  // in the current world

  bool IsInitialized() const { return m_isInitialized; }
  bool IsSignedIn() const;  // as long as its proof is good
  const std::optional<SocialToken>& Token() const { return m_token; }
  /// The player's id there, also while he isn't signed in; empty when he never was.
  std::string KnownId() const;

  void Initialize(std::function<void()> onEnd);
  /// Without success there is an error, and no token.
  void SignIn(std::function<void(AccountErrorCode error)> onEnd);
  void SignOut() { m_token.reset(); }

  KitCalls calls;

 private:
  std::string Name() const;  // as the services write it
  void Prove(std::function<void(AccountErrorCode)> onEnd);

  SocialProvider m_provider{};
  bool m_isInitialized = false;
  std::optional<SocialToken> m_token;
};

}  // namespace Viza
