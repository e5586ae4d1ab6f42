#pragma once
#include "records/functions/clans.h"
#include "services/clans/clans.h"
#include "services/functions/server_functions.h"

namespace Viza {

inline Refused ClanRefusal(ClanErrorCode code) {
  JsonObject error, details;
  error.Add("errorCode", static_cast<std::int64_t>(code));
  details.Add("clanErrorInfo", std::move(error));
  return Refused(std::move(details));
}

/// Returns the caller's clan and role. Refuses if the caller isn't a member of `clan`, or has a lower role
/// than `requiredRole`.
ClanMembership RequireMembership(const FunctionCall& call, const EntityKey& clan, ClanRoles requiredRole);

/// A player's record without the parts that others may not see.
PlayerData_Player GetPublicRecord(const Account& account);

}  // namespace Viza
