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

/// A server function's name, and how the log names it and reports its failures.
struct ServerFunctionInfo {
  std::string_view name;
  std::string_view logName = name;
  /// Logged before the reason if no reply from the function arrived. Null stands for a standard text. If the
  /// text is empty, nothing is logged.
  std::optional<std::string_view> noReplyLogText = {};
};

/// Calls the server functions, and loads the title data. If the session ends before the reply, no callback is
/// called. The next session then reads the account again, because the function may have changed it.
namespace PlayFabCommunicator {

/// Calls a server function by name. For functions with a record in records/functions/, use `Call` in
/// call_server_function.h. Logs failures, adds the progress that the reply reports, and calls `onReply` or
/// `onError`, then `onFinished`. Any callback may be empty.
void ExecuteCloudScript(const ServerFunctionInfo& function, JsonObject parameters,
                        std::function<void(const JsonObject& reply)> onReply, ErrorAction onError,
                        std::function<void()> onFinished = {});

/// Calls a server function in a routine that ends after the callback. Unlike ExecuteCloudScript, doesn't log
/// failures. `onFailed` receives the details of the error.
Routine RunCloudScriptAsync(std::string function, JsonObject parameters,
                            std::function<void(const JsonObject& reply)> onSuccess,
                            std::function<void(const CloudScriptError&)> onFailed);

/// Selects the revision of the server functions; 0 is the live revision. The player's data can contain one,
/// and the title data can set one for this version of the game or for this player.
void SetOverrideRevision(const UserDataMap& userData);
void SetOverrideRevision(int revision);
int OverrideRevision();

/// The signed-in player's key, which identifies them in clans.
inline PerWorld<EntityKey> TitlePlayerAccount;
inline void SetEntityKey(const EntityKey& entityKey) { TitlePlayerAccount = entityKey; }

/// Updates the title data. Until the reply arrives, the game uses the data that it already has, or that of
/// the last run.
void LoadTitleData(const RequestCallback& onEnd = {});
/// Returns a part of the title data: the current version of players' records, and the forced revisions of the
/// server functions.
const Validation& validation();

}  // namespace PlayFabCommunicator
}  // namespace Viza
