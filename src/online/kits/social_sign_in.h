#pragma once
#include <cstdint>
#include <functional>
#include <optional>
#include <string>

#include "online/kits/kit_calls.h"

namespace Viza {

enum class SocialProvider { Facebook, Google, GameCenter, Apple };

/// Proves to our services who the player is at a provider. It never goes into a log.
struct SocialToken {
  std::string text;
  std::int32_t expiresAt = 0;  // Unix seconds
};

/// Signing in with an account that the player has elsewhere. Here no provider is there, unless `identity`
/// gives one, so that everybody signs in with the device.
class SocialSignIn {
 public:
  static SocialSignIn& Of(SocialProvider provider);  // in the current world

  bool IsInitialized() const { return m_isInitialized; }
  bool IsSignedIn() const { return m_token.has_value(); }
  const std::optional<SocialToken>& Token() const { return m_token; }

  void Initialize(std::function<void()> onEnd);
  /// Asks the player. Without success there is an error text, and no token.
  void SignIn(std::function<void(const std::string& error)> onEnd);
  void SignOut() { m_token.reset(); }

  KitCalls calls;
  std::optional<SocialToken> identity;  // what a sign-in yields

 private:
  bool m_isInitialized = false;
  std::optional<SocialToken> m_token;
};

}  // namespace Viza
