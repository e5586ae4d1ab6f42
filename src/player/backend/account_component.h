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

/// The account may be another than the player sees: it is read, again and again with growing pauses, until
/// that succeeds. Then it calls back.
void ReadAnew(Action then = {});
/// Calls back at once, unless such a read is due: then the player waits for it.
void WhenUpToDate(Action then);
/// The session is over. The next one reads the account by itself, and nothing is bought there that was wanted
/// before: nobody is called back.
void EndReading();

/// Back to a new player's first records.
void ResetAccount(Action onSuccess, Action onError);
void DeleteAccount(Action onSuccess, Action onError);

}  // namespace Viza::AccountComponent
