#pragma once
#include <optional>
#include <string>

#include "engine/describe.h"
#include "engine/json_value.h"
#include "online/accounts/account_error.h"
#include "rules/clan_types.h"

namespace Viza {

/// Why a server function refused, for callers who tell the cases apart. When it was not reached there is only
/// the reason for that.
struct CloudScriptError {
  std::string Message;                   // all that came, as JSON
  std::optional<AccountError> APIError;  // of the account service, which the function had asked
  std::optional<ClanErrorCode> ClanError;
  int ErrorCode = 0;   // the function's own
  std::string Reason;  // for FailureText

  static CloudScriptError Parse(const JsonValue& errorDetails);
};

}  // namespace Viza
