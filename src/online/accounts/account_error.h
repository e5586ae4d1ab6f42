#pragma once
#include <string>
#include <vector>

#include "engine/describe.h"
#include "engine/ordered_map.h"
#include "online/retry.h"

namespace Viza {

enum class AccountErrorCode {
  None = 0,
  ConnectionError = 1,
  NotSignedIn = 2,
  InvalidRequest = 3,
  AccountNotFound = 4,
  InvalidLogin = 5,  // wrong user or password; the reply doesn't say which
  NameNotAvailable = 6,
  LastLink = 7,
  ProviderNotAvailable = 8,  // signing in with this external account isn't possible
  TooManyAccounts = 9,       // created recently from the same network address
  NothingSaved = 10,         // the server can't save, for example because its disk is full
  // The server sends this error to games with another protocol version. AccountClient only passes it on if
  // the game is older than the server.
  UpdateDue = 11,
  ServerOutdated = 12,  // the server is older than the game; only AccountClient sets this error
  AccountBanned = 1002,
  AccountAlreadyLinked = 1011,
  LinkedAccountAlreadyClaimed = 1012,
  InvalidFacebookToken = 1013,
  InvalidGoogleToken = 1026,
  UnknownError = 1039,
  FacebookAPIError = 1143,
  LinkedIdentifierAlreadyClaimed = 1184,
  InvalidIdentityProviderId = 1263,
  GoogleOAuthNotConfiguredForTitle = 1270,
  GoogleOAuthError = 1271,
  GoogleOAuthNoIdTokenIncludedInResponse = 1275,
  GroupNameNotAvailable = 1368,
};
DESCRIBE_ENUM(AccountErrorCode, None, ConnectionError, NotSignedIn, InvalidRequest, AccountNotFound,
              InvalidLogin, NameNotAvailable, LastLink, ProviderNotAvailable, TooManyAccounts, NothingSaved,
              UpdateDue, ServerOutdated, AccountBanned, AccountAlreadyLinked, LinkedAccountAlreadyClaimed,
              InvalidFacebookToken, InvalidGoogleToken, UnknownError, FacebookAPIError,
              LinkedIdentifierAlreadyClaimed, InvalidIdentityProviderId, GoogleOAuthNotConfiguredForTitle,
              GoogleOAuthError, GoogleOAuthNoIdTokenIncludedInResponse, GroupNameNotAvailable)

/// Whether the game and its server use different versions of the protocol.
constexpr bool IsVersionConflict(AccountErrorCode error) {
  return error == AccountErrorCode::UpdateDue || error == AccountErrorCode::ServerOutdated;
}
/// Whether the server couldn't be reached or couldn't save. Such an error doesn't concern the account, and
/// the call may succeed later.
constexpr bool IsOutage(AccountErrorCode error) {
  return error == AccountErrorCode::ConnectionError || error == AccountErrorCode::NothingSaved;
}
/// Returns how a call with this error ended. UnknownError counts as no reply, because the server can fail
/// temporarily.
constexpr RequestResult RequestResultOf(AccountErrorCode error) {
  if (error == AccountErrorCode::None) return RequestResult::Succeeded;
  return IsOutage(error) || error == AccountErrorCode::UnknownError ? RequestResult::NoReply
                                                                    : RequestResult::Refused;
}

/// Why a call to the account service failed.
struct AccountError {
  AccountErrorCode Error{};
  std::string ErrorMessage;
  OrderedMap<std::string, std::vector<std::string>> ErrorDetails;

  std::string GenerateErrorReport() const;
};

}  // namespace Viza
