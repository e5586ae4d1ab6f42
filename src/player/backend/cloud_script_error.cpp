#include "player/backend/cloud_script_error.h"

#include "engine/json.h"

namespace Viza {

CloudScriptError CloudScriptError::Parse(const JsonObject& errorDetails) {
  CloudScriptError error{.Message = WriteJsonText(errorDetails), .APIError = {}, .ClanError = {}};
  const auto api = errorDetails.Get<JsonObject>("apiErrorInfo").Get<JsonObject>("apiError");
  if (!api.members.empty())
    error.APIError = {.Error = static_cast<AccountErrorCode>(api.Get<int>("errorCode")),
                      .ErrorMessage = api.Get<std::string>("errorMessage"),
                      .ErrorDetails = {}};
  if (errorDetails.Find("clanErrorInfo"))
    error.ClanError =
        static_cast<ClanErrorCode>(errorDetails.Get<JsonObject>("clanErrorInfo").Get<int>("errorCode"));
  error.ErrorCode = errorDetails.Get<int>("errorCode");
  return error;
}

}  // namespace Viza
