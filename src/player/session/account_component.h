#pragma once
#include <functional>

#include "online/retry.h"

/// Server calls that set up, update, reset and delete the player's account.
namespace Viza::AccountComponent {

using Action = std::function<void()>;

/// Call this after a sign-in to an existing account. Updates records of older versions, and reads the account
/// again if the server may have changed it.
void ValidateAndCheck(const RequestCallback& end);
/// Creates the records of a new player.
void Register(const RequestCallback& end);

/// Resets the account to the records of a new player.
void ResetAccount(Action onSuccess, Action onError);
void DeleteAccount(Action onSuccess, Action onError);

}  // namespace Viza::AccountComponent
