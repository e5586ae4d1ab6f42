#pragma once
#include "online/accounts/account_calls.h"
#include "player/player_data.h"
#include "player/session/auth_manager.h"

namespace Viza {

/// Takes over what a sign-in brought, in a world without a session.
inline void TakeLogin(const LoginResult& login) {
  AuthManager::CreateInstance();  // it reads the account
  PlayFabAuthService::PlayFabId = login.PlayFabId;
  if (login.InfoResultPayload) PlayerData::SetPlayerCombinedInfo(*login.InfoResultPayload);
}

}  // namespace Viza
