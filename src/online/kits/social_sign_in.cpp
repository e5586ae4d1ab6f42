#include "online/kits/social_sign_in.h"

#include <array>

#include "engine/world.h"

namespace Viza {

SocialSignIn& SocialSignIn::Of(SocialProvider provider) {
  static const PerWorld<std::array<SocialSignIn, 4>> providers;
  return providers.Get()[static_cast<std::size_t>(provider)];
}

void SocialSignIn::Initialize(std::function<void()> onEnd) {
  calls.Begin([this, onEnd = std::move(onEnd)](bool succeeded) {
    m_isInitialized = succeeded && identity;
    if (onEnd) onEnd();
  });
}

void SocialSignIn::SignIn(std::function<void(const std::string&)> onEnd) {
  calls.Begin([this, onEnd = std::move(onEnd)](bool succeeded) {
    if (succeeded && m_isInitialized) m_token = identity;
    if (onEnd) onEnd(m_token ? "" : "This provider is not available");
  });
}

}  // namespace Viza
