#pragma once
#include "online/accounts/account_calls.h"
#include "player/player_data.h"
#include "player/session/auth_manager.h"

namespace Viza {

/// Applies the result of a sign-in, in a world without an OnlineManager.
inline void TakeLogin(const LoginResult& login) {
  AuthManager::CreateInstance();  // needed for later refreshes of the account
  PlayFabAuthService::PlayFabId = login.PlayFabId;
  if (login.InfoResultPayload) PlayerData::SetPlayerCombinedInfo(*login.InfoResultPayload);
}

}  // namespace Viza
