#pragma once
#include "records/functions/clans.h"
#include "services/clans/clans.h"
#include "services/functions/server_functions.h"

// What the functions of clans have in common. They refuse with a code.

namespace Viza {

inline Refused ClanRefusal(ClanErrorCode code) {
  JsonObject error, details;
  error.Add("errorCode", static_cast<std::int64_t>(code));
  details.Add("clanErrorInfo", std::move(error));
  return Refused(std::move(details));
}

/// The caller's own place: refuses when it isn't in this clan, or not high enough.
ClanPlace RequirePlace(const FunctionCall& call, const EntityKey& clan, ClanRoles least);

/// What others may see of a player's record.
PlayerData_Player ShownRecord(const Account& account);

}  // namespace Viza
