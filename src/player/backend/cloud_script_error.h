#pragma once
#include <optional>
#include <string>

#include "engine/describe.h"
#include "engine/json_value.h"
#include "online/accounts/account_error.h"
#include "rules/clan_types.h"

namespace Viza {

/// Why a server function failed, for callers that distinguish the cases. If the server wasn't reached, only
/// `Reason` is set.
struct CloudScriptError {
  std::string Message;                   // all error details, as JSON
  std::optional<AccountError> APIError;  // set if the name of a new clan was refused
  std::optional<ClanErrorCode> ClanError;
  int ErrorCode = 0;   // the function's own error code
  std::string Reason;  // FailureText returns the message for it

  static CloudScriptError Parse(const JsonValue& errorDetails);
};

}  // namespace Viza
