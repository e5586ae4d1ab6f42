// The sign-in providers and devices that are linked to the player's account, and how they are unlinked.
#include <algorithm>

#include "player/backend/account_reader.h"
#include "player/backend/callbacks.h"
#include "player/session/auth_manager.h"

namespace Viza {

bool AuthManager::IsLinked(Authtypes provider) const { return !LinkedId(userAccountInfo, provider).empty(); }

Event<>* AuthManager::GetStatusChangedEvent(Authtypes provider) {
  switch (provider) {
    case Authtypes::Facebook:
      return &OnFacebookStatusChanged;
    case Authtypes::Google:
      return &OnGoogleStatusChanged;
    case Authtypes::Apple:
      return &OnAppleStatusChanged;
    case Authtypes::SignInWithApple:
      return &OnSignInWithAppleStatusChanged;
    default:
      return nullptr;
  }
}

bool AuthManager::isLinkedServices() const {
  return std::ranges::any_of(kProviders, [this](Authtypes provider) { return IsLinked(provider); });
}

bool AuthManager::isLinkedDeviceID() const {
  return !userAccountInfo.AndroidDeviceInfo.AndroidDeviceId.empty() ||
         !userAccountInfo.IosDeviceInfo.IosDeviceId.empty() || !userAccountInfo.CustomIdInfo.CustomId.empty();
}

std::string AuthManager::serviceId() const {
  const UserAccountInfo& info = userAccountInfo;
  for (const std::string* id :
       {&info.GoogleInfo.GoogleId, &info.GameCenterInfo.GameCenterId, &info.FacebookInfo.FacebookId,
        &info.AppleAccountInfo.AppleSubjectId, &info.AndroidDeviceInfo.AndroidDeviceId,
        &info.IosDeviceInfo.IosDeviceId, &info.CustomIdInfo.CustomId})
    if (!id->empty()) return *id;
  return {};
}

std::string AuthManager::serviceDisplayName() const {
  const auto named = [](const std::string& name, const char* defaultName) {
    return name.empty() ? defaultName : name;
  };
  if (IsLinked(Authtypes::Google)) return named(userAccountInfo.GoogleInfo.GoogleName, "Google Play");
  if (IsLinked(Authtypes::Apple)) return "Game Center";
  if (IsLinked(Authtypes::Facebook)) return named(userAccountInfo.FacebookInfo.FullName, "Facebook");
  return IsLinked(Authtypes::SignInWithApple) ? "Apple" : "Unknown";
}

std::string AuthManager::ServiceIdWithPlatform() const {
  return isLinkedServices() && !isLinkedDeviceID() ? serviceDisplayName() + "\n" + serviceId() : serviceId();
}

/// Stores the links of the account. If the player signs in with a provider, unlinks the devices, so that
/// others can't open the account with them. If the player's account at a provider is linked, but they still
/// sign in with the device, repeats the link request, because its reply was probably lost.
void AuthManager::UpdateAccountInfo(UserAccountInfo info) {
  Track("UpdateAccountInfo");
  userAccountInfo = std::move(info);
  if (!isLinkedServices() || !isLinkedDeviceID()) return;
  if (IsLinked(PlayFabAuthService::AuthType())) {
    StartRoutine(Unlink({}, [] { PlayFabAuthService::UpdateAvatarUrl(); }), m_unlinkRoutine);
    return;
  }
  for (const Authtypes provider : kProviders)
    if (IsOwnLink(userAccountInfo, provider))
      return provider == Authtypes::Facebook ? LoginFacebook(true) : LoginWith(provider, true);
}

void AuthManager::UnlinkAll(std::function<void()> onFinal) {
  Track("UnlinkAll");
  StartRoutine(Unlink({std::begin(kProviders), std::end(kProviders)}, std::move(onFinal)), m_unlinkRoutine);
}

/// Removes the links to these providers, and to all devices and custom ids, one after another.
Routine AuthManager::Unlink(std::vector<Authtypes> providers, std::function<void()> onFinal) {
  const Until idle{[this] { return !authService.Unlinking(); }};
  for (const Authtypes provider : providers) {
    if (!IsLinked(provider)) continue;
    co_await idle;
    authService.Unlink(provider);
  }
  UserAccountInfo& info = userAccountInfo;
  if (!providers.empty()) {
    info.FacebookInfo = {};
    info.GoogleInfo = {};
    info.GameCenterInfo = {};
    info.AppleAccountInfo = {};
  }
  if (!info.AndroidDeviceInfo.AndroidDeviceId.empty()) {
    co_await idle;
    authService.UnlinkAndroidDeviceID(std::exchange(info.AndroidDeviceInfo.AndroidDeviceId, {}));
  }
  if (!info.IosDeviceInfo.IosDeviceId.empty()) {
    co_await idle;
    authService.UnlinkIOSDeviceID(std::exchange(info.IosDeviceInfo.IosDeviceId, {}));
  }
  if (!info.CustomIdInfo.CustomId.empty()) {
    co_await idle;
    authService.UnlinkCustomID(std::exchange(info.CustomIdInfo.CustomId, {}));
  }
  co_await idle;
  if (onFinal) onFinal();
}

void AuthManager::OnPlayFabLinkSuccess() {
  Track("OnPlayFabLinkSuccess");
  Run(std::exchange(m_hideSpinner, {}));  // hides the spinner before the account is read again
  AccountReader::instance()->Reload([this] { EndSignInChange(); });
}

}  // namespace Viza
