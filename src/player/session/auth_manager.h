#pragma once
#include <functional>
#include <string>

#include "engine/event.h"
#include "online/accounts/account_calls.h"

namespace Viza {

/// Keeps the signed-in player's account, and reads it anew when something has changed there.
class AuthManager : public Referable {
 public:
  static AuthManager& instance();  // of the current world

  /// What a sign-in and every refresh ask for.
  static constexpr InfoRequestParameters InfoRequestParams{true, true, true, true};
  /// Takes over what a sign-in brought; PlayerData::Create reads it.
  void OnLoginSuccess(const LoginResult& login);

  /// The account as the player knows it: the service's name, a line break, the id there; or the device's id.
  std::string ServiceIdWithPlatform() const;

  /// Any part of the player's data may have changed.
  Event<> OnPlayerDataChanged;
  void InvokePlayerDataChanged();

  // Either callback may be absent, and none comes while nobody is signed in.
  void RefreshPlayerData(std::function<void()> onRefresh = {}, std::function<void()> onError = {});
  void RefreshPlayerDataWithTitleData(std::function<void()> onRefresh = {},
                                      std::function<void()> onError = {});

 private:
  void CachePlayerPref() const;
  UserAccountInfo userAccountInfo;
};

}  // namespace Viza
