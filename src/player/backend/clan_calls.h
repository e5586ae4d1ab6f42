#pragma once
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "player/backend/call.h"
#include "player/backend/clan_component.h"
#include "player/backend/cloud_script_error.h"
#include "records/functions/clans.h"

// How the operations of ClanComponent reach the server functions.

namespace Viza {

/// Shared with the call: tells after it whether it has failed.
using ClanError = std::shared_ptr<std::optional<CloudScriptError>>;
inline ClanError NoClanError() { return std::make_shared<std::optional<CloudScriptError>>(); }

/// Waits for a server function's answer. `follow` lets the game go along with what the function has done: it
/// comes even when whoever asked is no longer there.
template <class Function>
Routine AskClan(Function function, ClanError error,
                std::function<void(const typename Function::Reply&)> follow) {
  return CallAndWait(std::move(function), std::move(follow),
                     [error](const CloudScriptError& reason) { *error = reason; });
}
/// The same, and then one of the caller's two callbacks.
template <class Function>
Routine RunClan(Function function, std::function<void(const typename Function::Reply&)> follow,
                std::function<void()> onSuccess, ClanComponent::OnClanFailed onFailed) {
  const ClanError error = NoClanError();
  co_await AskClan(std::move(function), error, std::move(follow));
  *error ? onFailed(**error) : onSuccess();
}

/// The service tells the details of ten players at a time.
template <class User>
std::vector<std::vector<User>> InTens(const std::vector<User>& users) {
  std::vector<std::vector<User>> parts;
  for (const User& user : users) {
    if (parts.empty() || parts.back().size() == 10) parts.emplace_back();
    parts.back().push_back(user);
  }
  return parts;
}

/// The player is in: this becomes his clan, at the latest when `onEntered` comes.
void EnterClan(const EntityKey& clan, const std::string& name, std::function<void()> onEntered);
/// The player's clan has just arrived: its members hear of it if he has joined.
void AnnounceNewcomer();

}  // namespace Viza
