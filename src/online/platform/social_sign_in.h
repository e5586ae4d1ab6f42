#pragma once
#include <cstdint>
#include <functional>
#include <optional>
#include <string>

#include "engine/describe.h"
#include "online/accounts/account_error.h"
#include "online/platform/platform_calls.h"

namespace Viza {

DEFINE_ENUM(SocialProvider, Facebook, Google, GameCenter, Apple)

/// Proves to the server which account the player has at a provider. Never log it.
struct SocialToken {
  std::string text;
  std::int32_t expiresAt = 0;  // Unix seconds
};

/// Signs in with the player's account at one of the providers. In this implementation, a key on this machine
/// represents that account: the game signs the server's challenge with it (provider_keys.h).
class SocialSignIn {
 public:
  static SocialSignIn& Of(SocialProvider provider);  // the current World's instance

  bool IsInitialized() const { return m_isInitialized; }
  bool IsSignedIn() const;  // while the token is valid
  const std::optional<SocialToken>& Token() const { return m_token; }
  /// The player's id at the provider, even while signed out. Empty if there is no key for the provider yet.
  std::string StoredAccountId() const;

  void Initialize(std::function<void()> onEnd);
  /// `onEnd` gets AccountErrorCode::None if the player has signed in and `Token` is set, otherwise the error.
  void SignIn(std::function<void(AccountErrorCode error)> onEnd);
  void SignOut() { m_token.reset(); }

  PlatformCalls calls;

 private:
  std::string Name() const;  // the provider's name, as the server spells it
  void CreateToken(std::function<void(AccountErrorCode)> onEnd);

  SocialProvider m_provider{};
  bool m_isInitialized = false;
  std::optional<SocialToken> m_token;
};

}  // namespace Viza
