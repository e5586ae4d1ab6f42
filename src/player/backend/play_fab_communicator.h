#pragma once
#include <functional>
#include <optional>
#include <string_view>

#include "engine/json_value.h"
#include "engine/routine.h"
#include "engine/world.h"
#include "online/accounts/account_calls.h"
#include "player/backend/callbacks.h"

namespace Viza {

struct CloudScriptError;
struct Validation;

/// A server function, and how the log tells of its failures.
struct ServerFunctionName {
  std::string_view name;
  std::string_view logName = name;
  /// Stands before the reason when the function was not reached. Empty: no line at all.
  std::optional<std::string_view> lost = {};
};

/// Calls the server functions, which change the player's account. When the session that has asked is over,
/// nobody is called back: the next one reads the account instead.
namespace PlayFabCommunicator {

/// Calls a server function by its name; `Call` in call.h is for those that are described. What the player did
/// by it is counted first, then the reply or the error comes, which has been logged, then `onFinished`,
/// whatever the outcome. Any of them may be absent.
void ExecuteCloudScript(const ServerFunctionName& function, JsonObject parameters,
                        std::function<void(const JsonObject& reply)> onReply, ErrorAction onError,
                        std::function<void()> onFinished = {});

/// The same for callers who wait, and tell the reasons for a refusal apart. It ends after the callbacks.
Routine RunCloudScriptAsync(std::string function, JsonObject parameters,
                            std::function<void(const JsonObject& reply)> onSuccess,
                            std::function<void(const CloudScriptError&)> onFailed);

/// Takes over the revision of the server functions that this player is to use, if one is forced.
void SetOverrideRevision(const UserDataMap& userData);
void ForceRevision(int revision);
int OverrideRevision();  // 0: the live one

/// The signed-in player among the members of groups.
inline PerWorld<EntityKey> TitlePlayerAccount;
inline void SetEntityKey(const EntityKey& entityKey) { TitlePlayerAccount = entityKey; }

/// Brings the title data up to date. Until the answer comes, that of the last time counts.
void LoadTitleData(const OnHeard& onEnd = {});
/// What the title data ask of players' records.
const Validation& validation();

}  // namespace PlayFabCommunicator
}  // namespace Viza
