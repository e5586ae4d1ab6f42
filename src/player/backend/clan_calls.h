#pragma once
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "player/backend/call_server_function.h"
#include "player/backend/clan_component.h"
#include "player/backend/cloud_script_error.h"
#include "records/functions/clans.h"

// Functions that the source files of ClanComponent share.

namespace Viza {

/// The error of a call, shared with its caller. Empty unless the call has failed.
using SharedClanError = std::shared_ptr<std::optional<CloudScriptError>>;
inline SharedClanError MakeEmptyClanError() { return std::make_shared<std::optional<CloudScriptError>>(); }

/// Calls a server function and waits for its reply. `applyReply` updates the game after a success. It is
/// called even if the caller no longer exists.
template <class Function>
Routine CallClanFunction(Function function, SharedClanError error,
                         std::function<void(const typename Function::Reply&)> applyReply) {
  return CallAndWait(std::move(function), std::move(applyReply),
                     [error](const CloudScriptError& reason) { *error = reason; });
}
/// Like CallClanFunction, but then calls `onSuccess` or `onFailed`.
template <class Function>
Routine CallClanFunctionThen(Function function,
                             std::function<void(const typename Function::Reply&)> applyReply,
                             std::function<void()> onSuccess, ClanComponent::OnFailed onFailed) {
  const SharedClanError error = MakeEmptyClanError();
  co_await CallClanFunction(std::move(function), error, std::move(applyReply));
  *error ? onFailed(**error) : onSuccess();
}

/// Splits the list into groups of ten, because the server accepts at most ten players in a request for
/// details.
template <class User>
std::vector<std::vector<User>> SplitIntoBatches(const std::vector<User>& users) {
  std::vector<std::vector<User>> parts;
  for (const User& user : users) {
    if (parts.empty() || parts.back().size() == 10) parts.emplace_back();
    parts.back().push_back(user);
  }
  return parts;
}

/// Loads the clan that the player has just joined or created, and sets it as theirs. Calls `onLoaded`
/// afterwards.
void LoadJoinedClan(const EntityKey& clan, const std::string& name, std::function<void()> onLoaded);
/// Notifies the clan's members if the player has just joined without an application.
void AnnounceJoinIfNew();

}  // namespace Viza
