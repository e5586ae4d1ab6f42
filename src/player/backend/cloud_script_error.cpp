#include "player/backend/cloud_script_error.h"

#include "engine/json.h"

namespace Viza {

CloudScriptError CloudScriptError::Parse(const JsonValue& errorDetails) {
  CloudScriptError error{.Message = WriteJsonText(errorDetails), .APIError = {}, .ClanError = {}};
  if (const auto* reason = std::get_if<std::string>(&errorDetails)) error.Reason = *reason;
  const auto* codes = std::get_if<JsonObject>(&errorDetails);
  if (!codes) return error;
  const auto apiError = codes->Get<JsonObject>("apiErrorInfo").Get<JsonObject>("apiError");
  if (!apiError.members.empty())
    error.APIError = {.Error = static_cast<AccountErrorCode>(apiError.Get<int>("errorCode")),
                      .ErrorMessage = apiError.Get<std::string>("errorMessage"),
                      .ErrorDetails = {}};
  if (codes->Find("clanErrorInfo"))
    error.ClanError =
        static_cast<ClanErrorCode>(codes->Get<JsonObject>("clanErrorInfo").Get<int>("errorCode"));
  error.ErrorCode = codes->Get<int>("errorCode");
  return error;
}

}  // namespace Viza
