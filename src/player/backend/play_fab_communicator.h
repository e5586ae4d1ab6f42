#pragma once
#include <functional>
#include <string_view>

#include "engine/json_value.h"
#include "online/accounts/account_calls.h"

namespace Viza {

/// A server function, and the names under which the log tells of its failures.
struct ServerFunctionName {
  std::string_view name;
  std::string_view logName = name;           // the function refused
  std::string_view transportLogName = name;  // it was not reached
};

/// Calls the server functions, which change the player's account.
namespace PlayFabCommunicator {

/// Calls a server function. What the player did by it is counted first, then comes the reply. Either
/// callback may be absent; a failure has been logged when `onError` comes.
void ExecuteCloudScript(const ServerFunctionName& function, JsonObject parameters,
                        std::function<void(const JsonObject& reply)> onReply, std::function<void()> onError);

/// Takes over the revision of the server functions that this player is to use, if one is forced.
void SetOverrideRevision(const UserDataMap& userData);

/// Brings the title data up to date; exactly one of the callbacks comes.
void LoadTitleData(std::function<void()> onSuccess, std::function<void()> onError);

}  // namespace PlayFabCommunicator
}  // namespace Viza
