#pragma once
#include <string>
#include <vector>

#include "engine/describe.h"
#include "engine/ordered_map.h"
#include "online/asking.h"

namespace Viza {

enum class AccountErrorCode {
  None = 0,
  ConnectionError = 1,
  NotSignedIn = 2,
  InvalidRequest = 3,
  AccountNotFound = 4,
  InvalidLogin = 5,  // user or password: which of them is not told
  NameNotAvailable = 6,
  LastLink = 7,
  ProviderNotAvailable = 8,  // of a sign-in elsewhere
  TooManyAccounts = 9,       // have just been made from one network address
  NothingSaved = 10,         // the services' disk is full
  UpdateDue = 11,            // the game is older than its server
  ServerOutdated = 12,       // the other way round; only AccountClient reports it, servers send UpdateDue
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

/// The game and its server speak different versions of the protocol.
constexpr bool IsVersionConflict(AccountErrorCode error) {
  return error == AccountErrorCode::UpdateDue || error == AccountErrorCode::ServerOutdated;
}
/// Nobody has looked at the call: that tells nothing of the account, and later it may succeed.
constexpr bool IsOutage(AccountErrorCode error) {
  return error == AccountErrorCode::ConnectionError || error == AccountErrorCode::NothingSaved;
}
/// How a call has ended that came to this. The services may also fail for a moment, without a reason.
constexpr Heard HeardOf(AccountErrorCode error) {
  if (error == AccountErrorCode::None) return Heard::Answer;
  return IsOutage(error) || error == AccountErrorCode::UnknownError ? Heard::Nothing : Heard::Refusal;
}

/// Why a call to the account service failed.
struct AccountError {
  AccountErrorCode Error{};
  std::string ErrorMessage;
  OrderedMap<std::string, std::vector<std::string>> ErrorDetails;

  /// One text for the log.
  std::string GenerateErrorReport() const;
};

}  // namespace Viza
