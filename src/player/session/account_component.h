#pragma once
#include <functional>

#include "online/asking.h"

/// The calls that set up the player's account and keep it in order.
namespace Viza::AccountComponent {

using Action = std::function<void()>;

/// After a sign-in to an account that exists: raises old records, and counts the day.
void ValidateAndCheck(const OnHeard& end);
/// A new player's first records.
void Register(const OnHeard& end);

/// Back to a new player's first records.
void ResetAccount(Action onSuccess, Action onError);
void DeleteAccount(Action onSuccess, Action onError);

}  // namespace Viza::AccountComponent
