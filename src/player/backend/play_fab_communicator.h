#pragma once
#include <functional>
#include <string_view>

#include "engine/json_value.h"
#include "engine/world.h"
#include "online/accounts/account_calls.h"

namespace Viza {

struct Validation;

/// A server function, and the names under which the log tells of its failures.
struct ServerFunctionName {
  std::string_view name;
  std::string_view logName = name;           // the function refused
  std::string_view transportLogName = name;  // it was not reached
};

/// Calls the server functions, which change the player's account.
namespace PlayFabCommunicator {

/// Calls a server function. What the player did by it is counted first, then comes the reply. Either
/// callback may be absent; a failure has been logged when `onError` comes. Who must know that no answer came
/// at all gives `onLost` too.
void ExecuteCloudScript(const ServerFunctionName& function, JsonObject parameters,
                        std::function<void(const JsonObject& reply)> onReply, std::function<void()> onError,
                        std::function<void()> onLost = {});

/// Takes over the revision of the server functions that this player is to use, if one is forced.
void SetOverrideRevision(const UserDataMap& userData);
void ForceRevision(int revision);

/// The signed-in player among the members of groups.
inline PerWorld<EntityKey> TitlePlayerAccount;
inline void SetEntityKey(const EntityKey& entityKey) { TitlePlayerAccount = entityKey; }

/// Brings the title data up to date. Until the answer comes, that of the last time counts. Exactly one of the
/// callbacks comes; either may be absent.
void LoadTitleData(std::function<void()> onSuccess, std::function<void()> onError);
/// What the title data ask of players' records.
const Validation& validation();

}  // namespace PlayFabCommunicator
}  // namespace Viza
