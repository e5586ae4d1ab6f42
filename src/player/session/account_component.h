#pragma once
#include <functional>

/// The calls that set up the player's account and keep it in order.
namespace Viza::AccountComponent {

using Action = std::function<void()>;

/// After a sign-in to an account that exists: raises old records, and counts the day. Exactly one of the
/// callbacks comes.
void ValidateAndCheck(Action onCreate, Action onError);
/// A new player's first records.
void Register(Action onSuccess, Action onError);

/// Back to a new player's first records.
void ResetAccount(Action onSuccess, Action onError);
void DeleteAccount(Action onSuccess, Action onError);

}  // namespace Viza::AccountComponent
