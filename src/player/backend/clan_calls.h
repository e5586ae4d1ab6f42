#pragma once
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/json_value.h"
#include "player/backend/clan_component.h"
#include "player/backend/cloud_script_error.h"

// How the operations of ClanComponent reach the server functions.

namespace Viza {

struct ClanAnswer {
  JsonObject result;
  std::optional<CloudScriptError> error;
};

/// Waits for a server function's answer. `follow` lets the game go along with what the function has done: it
/// comes even when whoever asked is no longer there.
Routine AskClanFunction(std::string function, JsonObject parameters, std::shared_ptr<ClanAnswer> answer,
                        std::function<void(const JsonObject& result)> follow = {});
/// The same, and then one of the caller's two callbacks.
Routine RunClanFunction(std::string function, JsonObject parameters,
                        std::function<void(const JsonObject& result)> follow, std::function<void()> onSuccess,
                        ClanComponent::OnClanFailed onFailed);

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

/// Parameters that name the clan.
JsonObject ForGroup(const EntityKey& clan);

/// The player is in: this becomes his clan, at the latest when `onEntered` comes.
void EnterClan(const EntityKey& clan, const std::string& name, std::function<void()> onEntered);

}  // namespace Viza
